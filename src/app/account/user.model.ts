/** A customer, salesperson or partner with an account. */
export interface User {
  id: number;
  token: string;
  phone_verified: boolean;
}
