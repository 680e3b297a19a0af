import { X509Certificate } from 'node:crypto';
import { readFileSync, readdirSync } from 'node:fs';
import { nativeApp } from '../../bank.config.ts';

const inText = /-----BEGIN CERTIFICATE-----.+?-----END CERTIFICATE-----/gs;

/** What the API's server is pinned to, in the only form that an iPhone reads (DER). */
export function readCertificates(folder = nativeApp.certificates): Buffer[] {
  const files = readdirSync(folder).filter((name) => /\.(cer|crt|der|pem)$/i.test(name));
  if (!files.length) {
    console.warn(
      `The folder "${folder}" holds no certificate: the app will reach no bank, and no release can be made.`,
    );
  }
  return files.flatMap((name) => {
    const content = readFileSync(`${folder}/${name}`);
    try {
      return (content.toString('latin1').match(inText) ?? [content]).map((one) => new X509Certificate(one).raw);
    } catch {
      throw new Error(`${folder}/${name} is no certificate.`);
    }
  });
}
