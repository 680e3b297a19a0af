/** Marks of direction, soft hyphens and the like. The one that joins pictures into one is left alone. */
const marks = /[\u00ad\u200b\u200c\u200e\u200f\u202a-\u202e\u2060-\u206f\ufeff]/g;

/** An iPhone's contacts put them around a copied number: no field gets them, nor counts them as characters. */
export function leaveOutInvisibleMarks(): void {
  document.addEventListener(
    'beforeinput',
    (event) => {
      const { target, inputType, data, dataTransfer, cancelable } = event;
      const text = data ?? dataTransfer?.getData('text/plain') ?? '';
      const seen = text.replace(marks, '');
      const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
      if (seen === text || !isField || !cancelable) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      insert(target, { bubbles: true, cancelable: true, inputType, data: seen });
    },
    { capture: true },
  );
}

/** A field with a mask takes the text itself. */
function insert(field: HTMLInputElement | HTMLTextAreaElement, input: InputEventInit & { data: string }): void {
  if (!field.dispatchEvent(new InputEvent('beforeinput', input))) return;
  const { value, maxLength } = field;
  const [from, to] = [field.selectionStart ?? value.length, field.selectionEnd ?? value.length];
  const room = maxLength < 0 ? Infinity : maxLength - value.length + to - from;
  const text = input.data.slice(0, Math.max(0, room));
  field.value = value.slice(0, from) + text + value.slice(to);
  // The caret of an address field can't be set, and stands at the end anyway.
  if (field.selectionStart !== null) field.setSelectionRange(from + text.length, from + text.length);
  field.dispatchEvent(new InputEvent('input', input));
}
