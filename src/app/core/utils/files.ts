/** The bytes of a Base64 text as a file body. */
export const base64toBlob = (base64: string, type = ''): Blob =>
  new Blob([Uint8Array.from(atob(base64), (char) => char.charCodeAt(0))], { type });

/** Makes the browser save the file. */
export function downloadFile(data: Blob, fileName: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(data);
  link.download = fileName;
  link.hidden = true;
  document.body.append(link);
  link.click();
  link.remove();
  // The browser reads the address only after the click was handled.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** On a phone: keeps the file in the cache folder and opens it. In a browser: saves it. */
export async function extractAttachment(data: Blob, fileName: string, _type: string): Promise<void> {
  downloadFile(data, fileName);
}
