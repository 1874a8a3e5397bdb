import { foundRecordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer, User } from './user.model';

// The fields that screens show, by type. A value of another type is put right when its record is read.

export const profileFields: Fields<ExternalSaleProfile> = {
  texts: ['external_id', 'document'],
  flags: ['is_seller', 'is_customer'],
  records: {
    seller: {
      texts: ['document', 'name'],
      lists: { market_list: { texts: ['slug', 'image', 'company_name', 'state_name'] } },
    },
  },
};

export const userFields: Fields<User> = {
  texts: [
    'first_name',
    'last_name',
    'email',
    'cpf',
    'phone',
    'birthdate',
    'positions',
    'c2c_status',
    'id_bxcore',
  ],
  numbers: ['perimeter'],
  flags: [
    'phone_verified',
    'is_completed',
    'terms_accepted',
    'policies_accepted',
    'marketing_terms_accepted',
    'contact_terms_accepted',
    'whatsapp_terms_accepted',
    'will_pay_icms',
    'c2c_seller',
  ],
  records: {
    facematch_progress: { flags: ['in_progress'] },
    company: {
      texts: [
        'cnpj',
        'company_name',
        'fantasy_name',
        'social_registration',
        'business',
        'phone',
        'email',
        'state',
        'city',
        'street',
        'number',
        'zipcode',
        'district',
        'complement',
      ],
    },
    external_sale_profile: profileFields,
  },
};

export const customerFields: Fields<SellerCustomer> = {
  texts: [
    'external_id',
    'document',
    'fantasy_name',
    'name',
    'core_business',
    'address',
    'city',
    'state',
    'phone',
    'email',
  ],
  flags: ['will_pay_icms'],
  records: {
    history_finance: {
      flags: ['has_recente_sale', 'has_limit', 'has_bloked', 'past_due_amount'],
    },
  },
};

export const creditFields: Fields<CreditLimit> = {
  texts: ['description'],
  numbers: ['credit_limit', 'used_limit', 'tolerance_limit', 'balance'],
  flags: ['user_active', 'is_active'],
};

const noCredit: CreditLimit = {
  credit_limit: 0,
  used_limit: 0,
  tolerance_limit: 0,
  user_active: false,
  is_active: false,
  balance: 0,
  description: '',
};

export function creditOf(answer: unknown): CreditLimit {
  return foundRecordOf<CreditLimit>(answer, creditFields) ?? noCredit;
}

/** Whether somebody sells there, or buys as a company. A profile may also say that he does neither. */
export function isInSales(profile?: ExternalSaleProfile | null): profile is ExternalSaleProfile {
  return !!profile?.is_seller || !!profile?.is_customer;
}
