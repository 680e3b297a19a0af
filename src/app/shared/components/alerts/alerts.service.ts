import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class AlertsService {
  showErrorAlert(_message?: string, _onClose?: () => void): Promise<void> {
    return Promise.reject(new Error('not built yet'));
  }
}
