import { expect, test } from "vitest";
import { createKeyedQueue, createNewestOnly } from "./queue.ts";

test("tasks of one key run in order, also after a failure", async () => {
  const run = createKeyedQueue();
  const order: string[] = [];
  const slow = run("a", async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    order.push("slow");
    throw new Error("full disk");
  });
  const quick = run("a", async () => void order.push("quick"));
  const other = run("b", async () => void order.push("other"));
  await expect(slow).rejects.toThrow("full disk");
  await Promise.all([quick, other]);
  expect(order).toEqual(["other", "slow", "quick"]);
});

test("of the requests that arrive meanwhile only the newest is worked on", async () => {
  const seen: number[] = [];
  const request = createNewestOnly<number>(async (input) => {
    seen.push(input);
    await new Promise((resolve) => setTimeout(resolve, 5));
  });
  await Promise.all([1, 2, 3, 4].map(request));
  expect(seen).toEqual([1, 4]);
});
