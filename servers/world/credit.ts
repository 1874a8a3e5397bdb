import { day } from './dates.ts';
import { cents } from './items.ts';

/** The credit of each customer for bank slips, by his code: the whole limit, and how much of it is used. */
export function demoCredits(): Record<string, { limit: number; used: number }> {
  return {
    C4004: { limit: 3000, used: 500 },
    C601: { limit: 10_000, used: 2500 },
    C602: { limit: 5000, used: 3000 },
    C604: { limit: 1000, used: 1000 },
    C606: { limit: 8000, used: 0 },
  };
}

export function freeCredit({ limit, used } = { limit: 0, used: 0 }): number {
  return cents(limit - used);
}

/** In how many days a bank slip may be paid. That depends on the store's branch and on the cart's departments. */
export function paymentTerms(branch: number, departments: number[]) {
  // Store 102 takes bank slips, but offers no term in which to pay them.
  if (branch === 102) return [];
  const meat = 4;
  const terms = departments.includes(meat) ? [14] : [14, 28, 35];
  return terms.map((days, index) => ({ id: 31 + index, idAgente: 501 + index, descricao: `${days} dias` }));
}

/** The bank slips and notes that customers have still to pay, by the customer's code. */
export function demoTitles(): Record<string, ReturnType<typeof title>[]> {
  const overdue = { status: 0, description: 'Vencido' };
  const due = { status: 1, description: 'Á vencer' };
  const onTime = { status: 2, description: 'No Prazo' };
  return {
    C601: [
      title(1, 900, -12, overdue, {}),
      title(2, 1000, 6, due, { open_value: 400, amount_paid: 600 }),
      title(3, 1200, 24, onTime, { collector_agent: { name: 'CARTEIRA' } }),
      title(4, 350, 18, null, {
        open_value: null,
        collector_agent: null,
        seller: null,
        company: null,
        filial: null,
      }),
    ],
    C604: [title(5, 400, -40, overdue, { interest: 12.5 }), title(6, 228, -15, overdue, {})],
  };
}

function title(
  number: number,
  value: number,
  dueInDays: number,
  status: { status: number; description: string } | null,
  differs: object,
) {
  return {
    financial_security_number: `77000${number}`,
    financial_security_value: value,
    open_value: value as number | null,
    interest: 0,
    amount_paid: 0,
    issuance_date: day(dueInDays - 28),
    due_date: day(dueInDays),
    collector_agent: { name: 'BOLETO' } as { name: string } | null,
    status,
    seller: { name: 'Renata Queiroz' } as { name: string } | null,
    company: { name: 'Galpori' } as { name: string } | null,
    filial: { name: 'Galpori CD São Luís' } as { name: string } | null,
    ...differs,
  };
}
