import { Component } from '@angular/core';

@Component({ selector: 'app-avatar-block', template: '' })
export class AvatarBlockComponent {}
