import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';

@Component({ selector: 'page-empty', template: `{{ title }}` })
export class EmptyPage {
  protected readonly title: string = inject(ActivatedRoute).snapshot.data['title'];
}
