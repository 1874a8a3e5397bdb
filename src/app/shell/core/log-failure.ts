/**
 * For a failure of which the customer hears nothing: `request.catch(logFailure('Served cities'))` logs it and
 * answers undefined. A server's answer may tell about the customer, so only the app's own words are logged.
 */
export function logFailure(what: string): (reason: unknown) => undefined {
  return (reason) => {
    console.warn(what, reason instanceof Error ? reason.message : 'failed');
    return undefined;
  };
}
