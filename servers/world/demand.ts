import { Refusal } from './refusal.ts';

/** Answers 400 with the text unless the condition holds. */
export function demand(condition: unknown, detail: string): asserts condition {
  if (!condition) throw new Refusal(400, detail);
}

/** The fields that a body may have, each with a check of its value. A missing field has the value `undefined`. */
export type Fields = Record<string, (value: unknown) => boolean>;

/** Refuses a body with a wrong, missing or unknown field, and names it. */
export function demandFields(body: object, fields: Fields): void {
  for (const name of Object.keys(body)) demand(name in fields, `Campo desconhecido: ${name}`);
  for (const [name, isRight] of Object.entries(fields)) {
    demand(isRight((body as Record<string, unknown>)[name]), `Campo inválido: ${name}`);
  }
}

export const oneOf =
  (...allowed: unknown[]) =>
  (value: unknown) =>
    allowed.includes(value);

export const like = (form: RegExp) => (value: unknown) => typeof value === 'string' && form.test(value);

export const optional = (isRight: (value: unknown) => boolean) => (value: unknown) =>
  value === undefined || value === null || isRight(value);

export const text = like(/^/);
export const filled = like(/\S/);
export const flag = oneOf(true, false);
export const absent = oneOf(undefined);

/** For a field that is checked elsewhere. */
export const anything = () => true;
