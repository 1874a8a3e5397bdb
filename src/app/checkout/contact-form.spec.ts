import { cellphoneMask, contactControls } from './contact-form';

it.each([
  { stored: '98 9 0000-0601', shown: '(98) 90000-0601', valid: true },
  { stored: '5598900000601', shown: '(98) 90000-0601', valid: true },
  { stored: '+55 (98) 90000-0601', shown: '(98) 90000-0601', valid: true },
  { stored: '(55) 99000-0601', shown: '(55) 99000-0601', valid: true }, // an area code
  { stored: '55990000601', shown: '(55) 99000-0601', valid: true },
  { stored: '559832000601', shown: '(98) 32000-601', valid: false },
  { stored: '98900000601 98900000602', shown: '(98) 90000-060198900000602', valid: false },
  { stored: '9890000', shown: '(98) 90000-', valid: false },
  { stored: '9', shown: '9', valid: false },
])('the stored phone $stored is shown as $shown, and may be used: $valid', ({ stored, shown, valid }) => {
  const { cellphone } = contactControls();
  cellphone.setValue(cellphoneMask(stored));
  expect(cellphone).toMatchObject({ value: shown, valid });
});
