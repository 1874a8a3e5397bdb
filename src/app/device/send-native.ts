import type { CapacitorHttp, HttpOptions, HttpResponse } from '@capacitor/core';

/** An answer as the server wrote it. */
export interface WrittenAnswer {
  status: number;
  data: string;
  headers: Record<string, string>;
}

/**
 * Sends a request through the phone's HTTP client, and answers the body as the server wrote it. The client
 * parses JSON even when it is asked for a text, and each phone does so in its own way: that is undone here.
 * Rejects only when no answer came.
 */
export async function sendNative(
  client: Pick<typeof CapacitorHttp, 'request'>,
  platform: string,
  options: HttpOptions,
): Promise<WrittenAnswer> {
  try {
    const answer = await client.request({ ...options, responseType: 'text' });
    return { status: answer.status, data: textOf(answer, platform), headers: answer.headers };
  } catch (reason) {
    // Android fails at an answer that is a single number above 32 bits. Its error holds the number, but no status.
    const { code, message = '' } = reason as { code?: string; message?: string };
    const number = code === 'NumberFormatException' && /"(-?\d+)"/.exec(message)?.[1];
    if (!number) throw reason;
    return { status: 200, data: number, headers: {} };
  }
}

function textOf(answer: HttpResponse, platform: string): string {
  const data: unknown = answer.data;
  if (typeof data !== 'string') return data === undefined ? '' : JSON.stringify(data);
  if (!data || !headerOf(answer, 'content-type').includes('application/json')) return data;
  if (platform === 'ios') return isComplaint(answer, data) ? '' : JSON.stringify(data);
  // Android takes the quotes off a JSON text, but leaves its escapes. An answer that isn't JSON comes as it is.
  return isJson(`"${data}"`) ? `"${data}"` : data;
}

/** Where a body is empty or no JSON, iOS gives a sentence of its own instead, in the phone's language. */
function isComplaint(answer: HttpResponse, text: string): boolean {
  const empty = answer.status === 204 || headerOf(answer, 'content-length') === '0';
  return empty || /(the correct format|formato correto)\.$/.test(text);
}

function headerOf({ headers }: HttpResponse, name: string): string {
  return Object.entries(headers).find(([key]) => key.toLowerCase() === name)?.[1] ?? '';
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}
