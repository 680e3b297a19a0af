/** Starts the demo bank and the app, which loads itself anew after each change. */
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { startBank } from '../demo-bank/core/server.ts';

const port = Number(process.argv[2]) || Number(process.env['PORT']) || 4200;

const free = await new Promise<boolean>((resolve) => {
  const probe = createServer()
    .once('error', () => resolve(false))
    .listen(port, 'localhost', () => probe.close(() => resolve(true)));
});
if (!free) {
  console.error(`Port ${port} is taken. Choose another one: npm start ${port + 1}`);
  process.exit(1);
}

console.log('Building the app…');
const bank = await startBank({ onSms: ({ phone, text }) => console.log(`SMS  +${phone}  ${text}`) });
const app = spawn(
  process.execPath,
  ['node_modules/@angular/cli/bin/ng.js', 'serve', '--host', 'localhost', '--port', String(port)],
  // Angular's server would prefer PORT to its option.
  { env: { ...process.env, PORT: undefined, BANK_PORT: String(bank.port) }, stdio: ['ignore', 'pipe', 'inherit'] },
);

// Of what the build tells, only errors matter here; they come the other way.
let ready = false;
app.stdout.on('data', (output: Buffer) => {
  if (ready || !output.includes('Local:')) return;
  ready = true;
  console.log(`
  The app    http://localhost:${port}  (a phone's width suits it best)
  Logins     demo or second, password Demo2026!
  SMS codes  appear here and fill in by themselves
  The end    Ctrl+C
`);
});

app.on('exit', (code) => process.exit(code ?? 0));
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    app.kill();
    process.exit(0);
  });
}
