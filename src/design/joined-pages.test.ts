import { expect, test } from "vitest";
import { joinedPages } from "./joined-pages.ts";

test("only pages that lie edge to edge belong together, also by others between", () => {
  const page = (id: string, x: number, y = 0) => ({ id, x, y, width: 100, height: 100 });
  const groups = joinedPages([
    page("a", 0),
    page("b", 100),
    page("c", 200.4),
    page("d", 420),
    page("e", 520, 100),
  ]);
  const together = (...ids: string[]) => new Set(ids.map((id) => groups.get(id))).size === 1;
  expect([together("a", "b", "c"), together("c", "d"), together("d", "e")]).toEqual([true, false, false]);
});
