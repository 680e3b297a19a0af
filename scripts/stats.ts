import { existsSync, readFileSync } from 'node:fs';

interface Output {
  imports: { path: string; kind: string }[];
  entryPoint?: string;
}

/** The files of a build, and what each needs, as `ng build --stats-json` notes them. */
export class Stats {
  readonly outputs: Readonly<Record<string, Output>>;

  constructor(file: string) {
    const stats = existsSync(file) ? (JSON.parse(readFileSync(file, 'utf8')) as Stats) : { outputs: {} };
    this.outputs = stats.outputs;
  }

  /** Adds a file and all that it needs before it can run. */
  collect(file: string, into: Set<string>): Set<string> {
    if (into.has(file) || !this.outputs[file]) return into;
    into.add(file);
    for (const { path, kind } of this.outputs[file].imports) if (kind === 'import-statement') this.collect(path, into);
    return into;
  }

  /** The same for every file that begins with a source of such a name. */
  collectParts(name: RegExp, into = new Set<string>()): Set<string> {
    for (const [file, { entryPoint }] of Object.entries(this.outputs))
      if (name.test(entryPoint ?? '')) this.collect(file, into);
    return into;
  }
}
