import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { AgreeRulesComponent } from './agree-rules.component';

const settings = (enabled?: unknown, text?: string) => [
  ...(enabled ? [{ name: 'AGREE_RULES/ENABLED', value: enabled }] : []),
  ...(text ? [{ name: 'AGREE_RULES/TEXT', value: text }] : []),
];

describe('AgreeRulesComponent', () => {
  it.each<[string, object, { box: boolean; valid: boolean; sent: boolean }]>([
    ['asked for', { docSettings: settings('1', 'Согласен') }, { box: true, valid: false, sent: true }],
    ['asked for without quotes', { docSettings: settings(1, 'Согласен') }, { box: true, valid: false, sent: true }],
    ['without a text', { docSettings: settings('true') }, { box: true, valid: true, sent: false }],
    ['off', { docSettings: settings('false', 'Согласен') }, { box: false, valid: true, sent: false }],
    ['unknown', { docSettings: [] }, { box: false, valid: true, sent: false }],
    [
      'left to the customer',
      { docSettings: settings('1', 'Согласен'), disabledValidation: true },
      { box: true, valid: true, sent: true },
    ],
    [
      'described by a record',
      { agreeSettings: { agreeRulesEnabled: true, agreeRulesText: 'Согласен' } },
      { box: true, valid: false, sent: true },
    ],
  ])('%s', async (_, inputs, expected) => {
    const formGroup = new FormGroup({ accId: new FormControl('1'), agreeRules: new FormControl(false) });
    const fixture = TestBed.createComponent(AgreeRulesComponent);
    for (const [name, value] of Object.entries({ formGroup, ...inputs })) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    expect({
      box: !!fixture.nativeElement.querySelector('app-form-checkbox'),
      valid: formGroup.valid,
      sent: 'agreeRules' in formGroup.value,
    }).toEqual(expected);
  });

  it('lets the form pass once the box is ticked', async () => {
    const formGroup = new FormGroup({ agreeRules: new FormControl(false) });
    const fixture = TestBed.createComponent(AgreeRulesComponent);
    fixture.componentRef.setInput('formGroup', formGroup);
    fixture.componentRef.setInput('docSettings', settings('true', 'Согласен'));
    await fixture.whenStable();
    fixture.nativeElement.querySelector('input').click();
    expect([formGroup.valid, formGroup.value]).toEqual([true, { agreeRules: true }]);
  });
});
