/**
 * Notes what failed without the customer's notice: `request.catch(logFailure('Served cities'))`. A server's answer
 * may tell about the person, so no more than the app's own words are written.
 */
export function logFailure(what: string): (reason: unknown) => undefined {
  return (reason) => {
    console.warn(what, reason instanceof Error ? reason.message : 'failed');
    return undefined;
  };
}
