/** Government charges as QR codes: the text of a scanned code, and what the bank reads from it. */
export const chargeCodes: Readonly<Record<string, object>> = {};
