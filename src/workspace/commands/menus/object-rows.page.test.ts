import { expect, test } from "vitest";
import { menuItems } from "../../../commands/build-menus.ts";
import { repeatMenu } from "../live-objects.ts";
import { square, testWorkspace } from "../test-workspace.ts";
import { perspectiveMenu } from "./distort.ts";

function openDesk() {
  const desk = testWorkspace([square("a"), square("b", { x: 60 })]);
  const rows = ({ items }: typeof repeatMenu) =>
    menuItems(items, desk.workspace).flatMap((item) => (item === "divider" ? [] : item));
  const choose = (menu: typeof repeatMenu, label: string) =>
    rows(menu).find((row) => row.label === label)!.action!();
  return { ...desk, rows, choose };
}

test("a one-point grid keeps its tick while it is hidden, a two-point grid doesn't", () => {
  const { rows, choose } = openDesk();
  const ticked = () => rows(perspectiveMenu).flatMap(({ checked, label }) => (checked ? label : []));
  choose(perspectiveMenu, "Two-point grid");
  expect(ticked()).toEqual(["Show perspective grid", "Two-point grid"]);
  choose(perspectiveMenu, "Show perspective grid");
  expect(ticked()).toEqual([]);
  choose(perspectiveMenu, "One-point grid");
  choose(perspectiveMenu, "Show perspective grid");
  expect(ticked()).toEqual(["One-point grid"]);
});

test("with two repeats selected it isn't one of them that is released", () => {
  const { rows, choose, select, editor } = openDesk();
  const made = ["a", "b"].map((id) => {
    select(id);
    choose(repeatMenu, "Grid");
    return editor.state.get().sel.ids[0]!;
  });
  const release = () => rows(repeatMenu).find(({ label }) => label === "Release");
  expect(release()).toMatchObject({ disabled: false });
  select(...made);
  expect(release()).toMatchObject({ disabled: true });
});
