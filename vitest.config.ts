import { defineConfig } from 'vitest/config';

// A machine that serves others, too, may take its time.
export default defineConfig({ test: { testTimeout: 30_000, hookTimeout: 60_000 } });
