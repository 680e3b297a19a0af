import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { untilLeft } from './until-left';

@Component({ selector: 'app-host', template: '' })
class HostComponent {
  readonly here = untilLeft();
}

const tick = () => new Promise((resolve) => setTimeout(resolve));

it('holds answers back while the page is covered, and for good when it is gone', async () => {
  const fixture = TestBed.createComponent(HostComponent);
  const page = fixture.nativeElement as HTMLElement;
  const goOn = vi.fn();
  const { here } = fixture.componentInstance;

  document.createElement('ion-router-outlet').append(page);
  page.className = 'ion-page';
  await here(Promise.resolve(1)).then(goOn);
  expect(goOn).toHaveBeenCalledOnce();

  page.classList.add('ion-page-hidden');
  void here(Promise.reject(new Error('late'))).catch(goOn);
  await tick();
  expect(goOn).toHaveBeenCalledOnce();
  page.classList.remove('ion-page-hidden');
  page.dispatchEvent(new Event('ionViewWillEnter'));
  await tick();
  expect(goOn).toHaveBeenCalledTimes(2);

  const late = here(Promise.resolve(1)).then(goOn);
  fixture.destroy();
  await Promise.race([late, tick()]);
  expect(goOn).toHaveBeenCalledTimes(2);
});
