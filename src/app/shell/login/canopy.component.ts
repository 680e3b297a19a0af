import { Component } from '@angular/core';

/** The green sky with the two leaves of the emblem: only where the bank greets the customer. */
@Component({
  selector: 'app-canopy',
  template: '<i></i><i></i>',
  styles: `
    :host {
      position: absolute;
      inset: 0;
      z-index: -1;
      overflow: hidden;
      background: var(--app-canopy);
    }

    i {
      position: absolute;
      border-radius: 100% 0;
      background: linear-gradient(45deg, rgba(255, 255, 255, 0.02), rgba(255, 255, 255, 0.1));
    }

    i:first-child {
      top: -40px;
      right: -70px;
      width: 300px;
      height: 330px;
    }

    i:last-child {
      top: 84px;
      left: -60px;
      width: 200px;
      height: 210px;
    }
  `,
})
export class CanopyComponent {}
