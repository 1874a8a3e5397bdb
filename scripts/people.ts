/** Told when the app starts, so that one can look around at once. */
export const howToSignIn =
  'sign in as marina@vendaro.test (customer), renata@… (salesperson) or julia@… (partner), password vendaro123';
