import { Injectable } from '@angular/core';
import type { HttpAdapter } from './http.types';

@Injectable({ providedIn: 'root' })
export class HttpService {
  readonly http!: HttpAdapter;
}
