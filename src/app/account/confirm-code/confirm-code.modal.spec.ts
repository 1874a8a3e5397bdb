import { TestBed } from '@angular/core/testing';
import { ModalController } from '../../shell/core/modal-controller';
import { of } from 'rxjs';
import { HttpFailure } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { PhoneNumberVerificationService } from '../phone-number-verification.service';
import { UserService } from '../user.service';
import { ConfirmCodeModal } from './confirm-code.modal';

describe('ConfirmCodeModal', () => {
  const phone = { sendCode: vi.fn(), verifyCode: vi.fn() };
  const modals = { dismiss: vi.fn() };
  const toast = { customToast: vi.fn() };

  beforeEach(() => {
    vi.useFakeTimers();
    vi.resetAllMocks();
    phone.verifyCode.mockResolvedValue({ verified: true });
    TestBed.configureTestingModule({
      providers: [
        { provide: PhoneNumberVerificationService, useValue: phone },
        { provide: UserService, useValue: { currentUser$: of({ phone: '(98) 90000-0001' }) } },
        { provide: ModalController, useValue: modals },
        { provide: LoadingService, useValue: { untilAnswered: (write: () => Promise<unknown>) => write() } },
        { provide: ToastService, useValue: toast },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  async function opened() {
    const fixture = TestBed.createComponent(ConfirmCodeModal);
    await vi.advanceTimersByTimeAsync(0);
    const page = fixture.nativeElement as HTMLElement;
    document.body.append(page);
    const boxes = Array.from(page.querySelectorAll('input'));
    return {
      sheet: fixture.componentInstance,
      page,
      boxes,
      type: (index: number, text: string) => {
        boxes[index].value = text;
        boxes[index].dispatchEvent(
          new InputEvent('input', { inputType: text ? 'insertText' : 'deleteContentBackward' }),
        );
      },
      paste: (text: string, index = 0) => {
        const event = new Event('paste', { cancelable: true });
        boxes[index].dispatchEvent(Object.assign(event, { clipboardData: { getData: () => text } }));
        return event;
      },
      tap: async (selector: string) => {
        await vi.advanceTimersByTimeAsync(20);
        page.querySelector<HTMLElement>(selector)?.click();
        await vi.advanceTimersByTimeAsync(20);
      },
    };
  }

  it('reads the boxes in their order, whichever was filled first', async () => {
    const { boxes, type, tap } = await opened();
    type(2, '3');
    for (const [index, digit] of ['0', '2', '3', '4', '5', '6'].entries()) type(index, digit);
    expect(document.activeElement).toBe(boxes[5]);

    await tap('vendaro-button');

    expect(phone.verifyCode).toHaveBeenCalledExactlyOnceWith('023456');
    expect(modals.dismiss).toHaveBeenCalledOnce();
  });

  it('leaves the customer in his box who typed while the sheet was still opening', async () => {
    const { sheet, boxes, type } = await opened();
    type(0, '1');
    sheet.ionViewDidEnter();
    expect(document.activeElement).toBe(boxes[1]);
  });

  it('spreads a whole code over the boxes, whichever gets it, and nothing else', async () => {
    const { boxes, type, paste } = await opened();
    for (const text of ['12345', '1234567']) expect(paste(text).defaultPrevented).toBe(true);
    expect(boxes.map((box) => box.value).join('')).toBe('');

    paste('123456 ', 3);
    expect(boxes.map((box) => box.value)).toEqual(['1', '2', '3', '4', '5', '6']);

    type(1, '654321');
    expect(boxes.map((box) => box.value)).toEqual(['6', '5', '4', '3', '2', '1']);
    expect(document.activeElement).toBe(boxes[5]);
  });

  it('steps back when a digit is deleted', async () => {
    const { boxes, type } = await opened();
    type(0, '1');
    type(1, '');
    expect(document.activeElement).toBe(boxes[0]);
    expect(boxes[0].value).toBe('1');
  });

  it('calls no code wrong that has not reached the server', async () => {
    phone.verifyCode.mockRejectedValue(new HttpFailure(0));
    const { page, paste, tap } = await opened();
    paste('123456');
    await tap('vendaro-button');
    expect(toast.customToast.mock.lastCall?.[1]).toBe(somethingWentWrong);
    expect(page.textContent).not.toContain('Código inválido');
  });

  it('keeps a refused code and its error on the screen', async () => {
    phone.verifyCode.mockRejectedValue(new HttpFailure(400));
    const { page, boxes, paste, tap } = await opened();
    paste('111111');
    await tap('vendaro-button');
    expect(page.textContent).toContain('Código inválido');
    expect(boxes[3].value).toBe('1');
    expect(modals.dismiss).not.toHaveBeenCalled();
  });

  it('offers a new code after two minutes, and goes on offering it until one was sent', async () => {
    const { page, boxes, paste, tap } = await opened();
    paste('123456');
    await vi.advanceTimersByTimeAsync(119_100);
    expect(page.textContent).toContain('1s');
    await vi.advanceTimersByTimeAsync(1_000);
    expect(boxes[0].disabled).toBe(true);

    phone.sendCode.mockRejectedValueOnce({ status: 500 });
    await tap('.v-link');
    expect(toast.customToast.mock.lastCall?.[0]).toBe('errorToast');
    await tap('.v-link');
    expect(phone.sendCode).toHaveBeenCalledTimes(2);
    expect(page.textContent).toContain('120s');
    expect(boxes[0].disabled).toBe(false);
  });
});
