/**
 * Lets the customer choose files, as many as he likes; none when he closes the chooser. To be called in the tap itself:
 * browsers refuse a chooser that no tap has opened.
 */
export function pickFiles(): Promise<File[]> {
  // A new input each time: a reused one fires no event when the same file is picked again.
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.multiple = true;
  chooser.hidden = true;
  document.body.append(chooser);
  const picked = new Promise<File[]>((resolve) => {
    for (const end of ['change', 'cancel']) chooser.addEventListener(end, () => resolve([...(chooser.files ?? [])]));
  });
  chooser.click();
  return picked.finally(() => chooser.remove());
}
