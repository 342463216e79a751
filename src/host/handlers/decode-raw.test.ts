import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { expect, test, vi } from "vitest";
import type { Machine } from "../machine.ts";
import { rawDecoder } from "./decode-raw.ts";

/** A computer whose RAW engine copies the photo, after a word of its own */
function machineWith(platform: NodeJS.Platform, code: number | null = 0) {
  const seen: string[] = [];
  const machine: Machine = {
    platform,
    environment: {},
    home: "/home/ada",
    async run(program, values, { environment = {} } = {}) {
      const { VEMBLE_RAW_IN: source = values[6]!, VEMBLE_RAW_OUT: target = values.at(-1)! } = environment;
      seen.push(program, source);
      if (code === 0) writeFileSync(target, `developed ${readFileSync(source)}`);
      return { code, output: "", errors: "no codec" };
    },
  };
  return { seen, develop: rawDecoder(machine) };
}

test.each(["darwin", "win32"] as const)(
  "%s develops camera RAW and leaves nothing behind",
  async (platform) => {
    const { seen, develop } = machineWith(platform);
    const photo = await develop!("raw", "$(rm -r).N EF");
    expect(new TextDecoder().decode(photo!)).toBe("developed raw");
    expect(seen[1]).toMatch(/photo\.nef$/);
    expect(existsSync(dirname(seen[1]!))).toBe(false);

    const log = vi.spyOn(console, "error").mockReturnValue();
    expect(await machineWith(platform, 1).develop!("raw", "a.nef")).toBeNull();
    expect(log.mock.lastCall?.[0]).toContain("no codec");
    log.mockRestore();
  },
);

test("there is no decoder where the system has none", () => {
  expect(rawDecoder({ platform: "linux" } as Machine)).toBeNull();
});
