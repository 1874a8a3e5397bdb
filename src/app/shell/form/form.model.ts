import type { FieldFormat } from './field-format';

/** One field of a form that is drawn from a list. */
export interface FormFieldDescriptor {
  /** With `type` it decides what is drawn, see `fieldKind`; the server's messages come under this name. */
  name: string;
  /** The label. */
  display: string;
  /** Name of the form's control that holds the value. */
  control: string;
  type: string;
  placeholder?: string;
  inputmode?: string;
  /** What phones and password managers may fill in, in HTML's words: "given-name". */
  autocomplete?: string;
  /** In place of the one that comes with the name. */
  format?: FieldFormat;
  /** Any mask switches the formats off that come with a name. */
  mask?: object;
  icon?: string;
  /** What a list offers to choose from. */
  selectData?: { value: unknown; display: string }[];
  /** Only a switch can be disabled. */
  disabled?: boolean;
  /** Says what is missing, in place of the general words. */
  helpText?: string;
  textLowerCase?: boolean;
}

/** What the server refuses, by field name; `non_field_errors` concern the whole form. */
export type ServerErrors = Partial<Record<string, string | string[]>>;

/** A served city as the search by name describes it. */
export interface FoundCity {
  name: string;
  /** Two letters. */
  uf: string;
  code: string;
}

/** One page, from 1, of the cities whose name holds the text; empty past the last page. */
export type CitySearch = (text: string, page: number) => Promise<{ results: FoundCity[] }>;
