import type { CapacitorHttp, HttpOptions, HttpResponse } from '@capacitor/core';

/** An answer as the server wrote it. */
export interface WrittenAnswer {
  status: number;
  data: string;
  headers: Record<string, string>;
}

/**
 * Asks the phone's HTTP client. Whatever it is told, it parses what the server calls JSON, each phone in its own
 * way: this undoes that. Rejects only when no answer came.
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
    // Android stumbles over an answer that is one number above 32 bits. It names the number and loses the status.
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
  // Android cuts the quotes off a text and leaves its escapes; what is no JSON it passes on.
  return isJson(`"${data}"`) ? `"${data}"` : data;
}

/** In place of a body that is empty or no JSON, iOS puts a sentence of its own, in the phone's language. */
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
