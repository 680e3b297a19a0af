/** "data:image/png;base64,…" */
export function toDataUrl(data: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error ?? new Error('unreadable'));
    reader.readAsDataURL(data);
  });
}

export const toBase64 = async (data: Blob): Promise<string> => (await toDataUrl(data)).replace(/^.*?,/, '');

export function fromBase64(text: string, type = ''): Blob {
  return new Blob([Uint8Array.from(atob(text), (char) => char.charCodeAt(0))], { type });
}
