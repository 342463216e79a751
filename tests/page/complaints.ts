import { afterEach, beforeEach, expect } from "vitest";

/** What the page wrote to its console as a warning or an error during a test; anything that isn't expected fails it. */
const complaints: string[] = [];
/** The page of the tests has no focus, so the system's clipboard refuses. */
const expected = [/^The clipboard wasn't written/];

/** For a test file that brings such complaints about */
export const expectComplaints = (pattern: RegExp): void => void expected.push(pattern);

for (const kind of ["error", "warn"] as const) {
  const print = console[kind];
  console[kind] = (...values: unknown[]) => {
    const text = values.map(String).join(" ");
    if (!expected.some((pattern) => pattern.test(text))) complaints.push(text);
    print.apply(console, values);
  };
}

beforeEach(() => void complaints.splice(0));
afterEach(() => expect(complaints, "written to the console").toEqual([]));
