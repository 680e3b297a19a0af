import { Component } from '@angular/core';

/** Stands in the mobile layout until the application names an input of its own. */
@Component({ selector: 'app-mobile-input-stub', template: `<label>qweqwe <input /></label>` })
export class MobileInputStubComponent {}
