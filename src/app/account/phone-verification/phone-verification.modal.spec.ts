import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { UserService } from '../user.service';
import { PhoneVerificationModal } from './phone-verification.modal';

describe('PhoneVerificationModal', () => {
  beforeEach(() => vi.useFakeTimers({ now: Date.parse('2026-05-31T12:00:00Z') }));
  afterEach(() => vi.useRealTimers());

  it.each([
    { last: undefined, codes: 1, left: '01:00' },
    { last: '2026-05-31T11:59:30Z', codes: 0, left: '00:30' },
    { last: '2026-05-31T11:59:00Z', codes: 1, left: '01:00' },
    { last: 'soon', codes: 1, left: '01:00' },
  ])('after a code sent at $last sends $codes and waits $left', async ({ last, codes, left }) => {
    const userService = {
      requestPhoneVerification: vi.fn().mockResolvedValue({}),
      updateUserStorage: vi.fn().mockImplementation(async (fields: object) => ({ phone: '1', ...fields })),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: UserService, useValue: userService },
        { provide: ModalController, useValue: {} },
        { provide: ToastService, useValue: { customToast: vi.fn() } },
      ],
    });
    const fixture = TestBed.createComponent(PhoneVerificationModal);
    fixture.componentRef.setInput('user', { phone: '1', last_phone_verification: last });
    await vi.advanceTimersByTimeAsync(100);

    expect(userService.requestPhoneVerification).toHaveBeenCalledTimes(codes);
    expect((fixture.nativeElement as HTMLElement).textContent).toContain(left);
  });
});
