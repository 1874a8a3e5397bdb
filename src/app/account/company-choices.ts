import { computed, Injectable, resource } from '@angular/core';
import { valueOf } from '../shell/core/read-value';
import { waitedFor } from '../shell/core/waited-for';
import type { FieldOption } from '../shell/form/field/field.component';
import { BusinessCompanyService } from './business-company.service';
import { PositionsCompanyService } from './positions-company.service';
import type { Choice } from './user.model';
import { UserService } from './user.service';

/** The lists that a company's forms choose from. A form that provides them has them read side by side. */
@Injectable()
export class CompanyChoices {
  readonly listStates = choiceList(async () =>
    (await this.userService.getStates()).map(({ uf, name }) => ({ value: uf, name })),
  );
  readonly businessCompany = choiceList(() => this.businessCompanyService.get().then(options));
  readonly positionsCompany = choiceList(() => this.positionsCompanyService.get().then(options));

  constructor(
    private readonly userService: UserService,
    private readonly businessCompanyService: BusinessCompanyService,
    private readonly positionsCompanyService: PositionsCompanyService,
  ) {}

  /** Reads all failed lists at once, since they mostly fail together. */
  readAgain(): void {
    for (const { read } of [this.listStates, this.businessCompany, this.positionsCompany]) {
      if (read.error()) read.reload();
    }
  }
}

/** The options of one field: none until the server has answered. */
function choiceList(ask: () => Promise<FieldOption[]>) {
  const read = resource({ loader: () => waitedFor(ask()) });
  return { read, options: computed(() => valueOf(read) ?? []) };
}

/** The forms carry ids as text. */
function options(list: Choice[]): FieldOption[] {
  return list.map(({ id, name }) => ({ value: String(id), name }));
}
