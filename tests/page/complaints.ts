import { afterEach, beforeEach, expect } from "vitest";
import { expectedComplaints } from "./expected-complaints.ts";

/** What the page wrote to its console as a warning or an error during a test; anything that isn't expected fails it. */
const complaints: string[] = [];

for (const kind of ["error", "warn"] as const) {
  const print = console[kind];
  console[kind] = (...values: unknown[]) => {
    const text = values.map(String).join(" ");
    if (!expectedComplaints.some((pattern) => pattern.test(text))) complaints.push(text);
    print.apply(console, values);
  };
}

beforeEach(() => void complaints.splice(0));
afterEach(() => expect(complaints, "written to the console").toEqual([]));
