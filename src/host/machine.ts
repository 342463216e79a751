import { spawn } from "node:child_process";
import { homedir } from "node:os";

export interface Finished {
  /** Null when the program could not be started */
  readonly code: number | null;
  readonly output: string;
  readonly errors: string;
}

/** What differs from one computer to the next; passed in, so that every branch can be tried anywhere. */
export interface Machine {
  readonly platform: NodeJS.Platform;
  readonly environment: Readonly<Record<string, string | undefined>>;
  readonly home: string;
  run(program: string, values: readonly string[], options?: RunOptions): Promise<Finished>;
}

export interface RunOptions {
  readonly environment?: Readonly<Record<string, string>>;
  /** Windows: the values are given as they are, for programs that read quotation marks in a way of their own. */
  readonly verbatim?: boolean;
  /** Milliseconds after which the program is ended */
  readonly patience?: number;
}

export const thisMachine: Machine = {
  platform: process.platform,
  environment: process.env,
  home: homedir(),
  run: (program, values, { environment, verbatim, patience } = {}) =>
    new Promise((resolve) => {
      const child = spawn(program, values, {
        stdio: ["ignore", "pipe", "pipe"],
        windowsHide: true,
        windowsVerbatimArguments: verbatim,
        // Dialogs of a Linux desktop come in the studio's own darkness.
        env: { GTK_THEME: "Adwaita:dark", ...process.env, ...environment },
        ...(patience && { timeout: patience }),
      });
      let output = "";
      let errors = "";
      child.stdout.setEncoding("utf8").on("data", (text) => (output += text));
      child.stderr.setEncoding("utf8").on("data", (text) => (errors += text));
      child.on("error", (error) => resolve({ code: null, output, errors: error.message }));
      child.on("close", (code) => resolve({ code: code ?? 1, output, errors }));
    }),
};
