import { afterEach, beforeEach, expect } from "vitest";

/** What the page wrote to its console as a warning or an error during a test. Whoever means to do so takes them out. */
export const complaints: string[] = [];

for (const kind of ["error", "warn"] as const) {
  const print = console[kind];
  console[kind] = (...values: unknown[]) => {
    complaints.push(values.map(String).join(" "));
    print.apply(console, values);
  };
}

beforeEach(() => void complaints.splice(0));
afterEach(() => expect(complaints, "written to the console").toEqual([]));
