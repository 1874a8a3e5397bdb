/**
 * Notes what failed without the customer's notice: `request.catch(logFailure('Served cities'))`. A server's answer
 * may tell about the person, so no more than its status is written.
 */
export function logFailure(what: string): (reason: unknown) => undefined {
  return (reason) => {
    const { message, status } = (reason ?? {}) as { message?: string; status?: number };
    console.warn(what, status ?? message);
    return undefined;
  };
}
