import { Injectable } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class TemplatesService {
  refreshTemplates(_event?: unknown): Promise<void> {
    return Promise.resolve();
  }
}
