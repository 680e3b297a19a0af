/** The demo bank alone: `npm run demo-bank -- --port 4300`. With `--app dist/demo` it also serves a built app. */
import { parseArgs } from 'node:util';
import { startBank } from './core/server.ts';

const { values } = parseArgs({ options: { port: { type: 'string', default: '4300' }, app: { type: 'string' } } });

try {
  const { url } = await startBank({
    port: Number(values.port),
    app: values.app,
    onSms: ({ phone, text }) => console.log(`SMS +${phone}: ${text}`),
  });
  console.log(`The demo bank answers at ${url}`);
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`Port ${values.port} is taken: choose another with --port.`);
  process.exit(1);
}
