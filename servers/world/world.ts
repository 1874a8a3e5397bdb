import { demoPeople, type Person, plain } from './people.ts';

/** Everything that the servers know, in the state of one demo or one test. */
export class World {
  /** The app asks for an update when it is older. */
  minimalVersion = '1.0.0';
  people = demoPeople();

  /** Somebody of the demo by first name, "marina". */
  person(name: string): Person {
    const person = this.people.find(({ user }) => plain(user.first_name) === plain(name));
    if (!person) throw new Error(`Nobody in the demo world is called ${name}.`);
    return person;
  }

  /** By the header that the app sends, "token demo-token-1". */
  personWithToken(authorization?: string): Person | undefined {
    return this.people.find(({ token }) => authorization === `token ${token}`);
  }

  /** By e-mail in any case, CPF or CNPJ, with or without mask. */
  personKnownAs(name: string): Person | undefined {
    const document = digits(name);
    return this.people.find(
      ({ user }) =>
        user.email === name.toLowerCase() ||
        (document !== '' && [user.cpf, user.company?.cnpj].some((own) => own && digits(own) === document)),
    );
  }
}

export function digits(text: string): string {
  return text.replace(/\D/g, '');
}
