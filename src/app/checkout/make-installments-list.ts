import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { InstallmentOption } from './payment.model';

export function makeInstallmentsList(most: number | undefined, total: number): InstallmentOption[] {
  return Array.from({ length: most ?? 0 }, (_, index) => index + 1).map((number) => ({
    number,
    display: `Em ${number}x de R$ ${numberToBRL(total / number)}`,
  }));
}
