import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class PasswordService {
  getPasswordRules(): Promise<boolean> {
    return Promise.resolve(false);
  }

  passwordCheck(_value: string): string | undefined {
    throw new Error('not built yet');
  }

  hashPassword(_password: string, _algorithm?: string, _salt?: string): { hash: string; salt: string } {
    throw new Error('not built yet');
  }

  changePassword(_oldPassword: string, _newPassword: string): Promise<true> {
    return Promise.reject(new Error('not built yet'));
  }
}
