import { Injectable } from '@angular/core';
import { StorageService } from '../device/storage.service';
import type { User } from './user.model';

/** The signed-in user, and everything that the servers do for an account. */
@Injectable({ providedIn: 'root' })
export class UserService {
  constructor(private readonly storage: StorageService) {}

  getCurrentUser(): Promise<User | null> {
    return this.storage.get<User>('user');
  }
}
