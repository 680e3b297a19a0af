import { test } from './support/test.ts';

test('the first sign-in: password, PIN, code, no biometrics, home', async ({ app }) => {
  await app.signIn();
});
