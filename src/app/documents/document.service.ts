import { Injectable, inject } from '@angular/core';
import { EMPTY, filter, firstValueFrom, fromEvent, interval, mergeMap, first, takeUntil } from 'rxjs';
import { ApiService } from '@app/core/api/api.service';
import type { HttpAnswer } from '@app/core/api/api.types';
import { isSilent } from '@app/core/confirm/document-flow';
import { query } from '@app/core/utils/query';
import type { Attachment, DocumentRecord } from './documents.types';

const pollEvery = 2000;
