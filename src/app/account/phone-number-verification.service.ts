import { Injectable } from '@angular/core';
import { UserService } from './user.service';

/** Proves by an SMS code that a phone number is the customer's. */
@Injectable({ providedIn: 'root' })
export class PhoneNumberVerificationService {
  constructor(private readonly userService: UserService) {}

  sendCode(): Promise<unknown> {
    return this.userService.requestPhoneVerification();
  }

  /** Fails on a wrong code. */
  verifyCode(code: string): Promise<unknown> {
    return this.userService.verifyPhone(code);
  }
}
