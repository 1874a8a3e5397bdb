/** Printed when the demo starts. */
export const howToSignIn =
  'sign in as marina@vendaro.test (customer), renata@… (salesperson) or julia@… (partner), password vendaro123';
