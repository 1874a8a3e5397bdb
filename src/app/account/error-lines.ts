/** What the server says in an unparsed refusal, a line for each field; none when it is no such answer. */
export function errorLines(err: unknown): string[] {
  if (typeof err !== 'string') return [];
  try {
    const told: unknown = JSON.parse(err);
    if (typeof told === 'string') return [told];
    return told && typeof told === 'object' ? Object.values(told).map(textOf) : [];
  } catch {
    return [];
  }
}

/** A company's fields come as a record in the record. */
function textOf(messages: unknown): string {
  return messages && typeof messages === 'object'
    ? Object.values(messages).map(textOf).join(',')
    : String(messages);
}
