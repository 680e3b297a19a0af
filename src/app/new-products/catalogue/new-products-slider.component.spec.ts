import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { SliderComponent } from '@app/shared/components/slider/slider.component';
import { NewCardService } from '../new-card.service';
import { NewDepositService } from '../new-deposit.service';
import { NewProductsSliderComponent } from './new-products-slider.component';

it('tells the banner of a deposit from that of a card with the same id', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      ...[NewCardService, NewDepositService].map((provide) => ({ provide, useValue: {} })),
    ],
  }).overrideTemplate(SliderComponent, '');
  const fixture = TestBed.createComponent(NewProductsSliderComponent);
  fixture.componentRef.setInput('banners', [
    { type: 'card', id: 1 },
    { type: 'deposit', id: 1 },
  ]);
  const dots = () => fixture.debugElement.queryAll(By.css('.dot')).map(({ attributes }) => attributes['aria-current']);
  await vi.waitFor(() => expect(dots()).toEqual(['true', 'false']));
});
