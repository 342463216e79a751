import { expect, test } from "vitest";
import { createAllowance, createKeyedQueue, createNewestOnly } from "./queue.ts";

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

test("an allowance lets the next piece wait until there is room, however the work before it ends", async () => {
  const allowance = createAllowance(10);
  const begun: number[] = [];
  const fail = new Map<number, () => void>();
  const makeAll = async () => {
    for (const weight of [6, 4, 40, 1]) {
      await allowance.room(weight);
      begun.push(weight);
      const work = new Promise((_, reject) => fail.set(weight, () => reject(new Error("full"))));
      allowance.hold(weight, work).catch(() => undefined);
    }
  };
  void makeAll();
  for (const [ended, expected] of [
    [0, [6, 4]],
    [6, [6, 4]],
    [4, [6, 4, 40]],
    [40, [6, 4, 40, 1]],
  ] as const) {
    fail.get(ended)?.();
    await new Promise((resolve) => setTimeout(resolve));
    expect(begun).toEqual(expected);
  }
});
