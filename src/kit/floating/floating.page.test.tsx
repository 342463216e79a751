/*
 * Renders menus, popovers, questions and tooltips in a real page and drives them with keys and a
 * pointer. Each test is one long sequence in which a step starts from the focus and the open
 * layers that the step before left, so steps can't be reordered or dropped singly. Results are
 * read from the document: the focused element, the roles and labels present, and what actions and
 * promises delivered.
 */
import { useState } from "react";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { Questions } from "../dialogs/questions.tsx";
import {
  ask,
  askForText,
  confirmAction,
  IconButton,
  MenuBar,
  type MenuItem,
  Modal,
  Popover,
  Select,
} from "../index.ts";
import { Tooltips } from "./tooltips.tsx";

/**
 * Looks for the accessible name only, so it serves bodies and dialogs, which leave the document
 * when they close.
 */
const isOpen = (name: string) => document.querySelector(`[aria-label="${name}"]`) !== null;

test("menus go by keys and by pointer, and are gone before their action runs", async () => {
  const done: string[] = [];
  // Records how many menus were in the document while the action ran: "Shadow 0" means that the
  // submenu and its parent were both gone by then.
  const act = (label: string) => ({
    label,
    action: () => done.push(`${label} ${document.querySelectorAll("[role=menu]").length}`),
  });
  const items: MenuItem[] = [
    act("Group"),
    { label: "Off", disabled: true },
    { label: "Style", items: [act("Shadow"), act("Glow")] },
  ];
  show(
    <MenuBar
      menus={[
        { label: "Edit", items: [act("Copy")] },
        { label: "Layer", items },
      ]}
    />,
  );
  const focused = () => document.activeElement?.textContent;
  named("Edit").focus();
  await userEvent.keyboard("{ArrowDown}");
  expect(focused()).toBe("Copy");
  // Copy has no submenu, so its list leaves ArrowRight to the bar, which opens the next menu.
  await userEvent.keyboard("{ArrowRight}");
  expect(focused()).toBe("Group");
  // ArrowDown skips the disabled "Off" and lands on Style, ArrowRight opens its submenu on Shadow,
  // and "g" finds Glow.
  await userEvent.keyboard("{ArrowDown}{ArrowRight}g");
  expect(focused()).toBe("Glow");
  // Closes the submenu alone; the focus returns to the entry that opened it.
  await userEvent.keyboard("{Escape}");
  expect(focused()).toBe("Style");
  await userEvent.keyboard("{ArrowRight}{Enter}");
  expect(done).toEqual(["Shadow 0"]);
  expect(focused()).toBe("Layer");
  // The menu has to close and hand the focus back to Layer before the browser moves it, or
  // Shift+Tab would not end on Edit.
  await userEvent.keyboard("{ArrowDown}{Shift>}{Tab}{/Shift}");
  expect([focused(), document.querySelector("[role=menu]")]).toEqual(["Edit", null]);

  // Pointing opens nothing while all menus are closed; after the click on Edit, pointing at Layer
  // is enough to switch.
  await hand.move(named("Edit"));
  expect(document.querySelector("[role=menu]")).toBeNull();
  await hand.click(named("Edit"));
  await hand.move(named("Layer"));
  await hand.click(named("Group"));
  expect(done).toEqual(["Shadow 0", "Group 0"]);
});

/**
 * Layers inside layers: a popover holding another popover and a dialog, which in turn has a
 * popover and a native select of its own.
 */
function Nested() {
  const [asking, setAsking] = useState(false);
  return (
    <Popover label="Outer">
      {() => (
        <div role="group" aria-label="Outer body">
          <button type="button" onClick={() => setAsking(true)}>
            Ask
          </button>
          <Popover label="Inner">{() => <p aria-label="Inner body">Deep</p>}</Popover>
          {asking && (
            <Modal title="Sure?" onClose={() => setAsking(false)}>
              <p aria-label="Words">Well?</p>
              <Popover label="Deeper">{() => <p aria-label="Deeper body">Deep</p>}</Popover>
              <Select label="Kind" value="a" options={[{ value: "a", label: "A" }]} onChange={() => {}} />
            </Modal>
          )}
        </div>
      )}
    </Popover>
  );
}

test("what opens from a popover belongs to it, and Escape closes one at a time", async () => {
  show(<Nested />);
  await hand.click(named("Outer"));
  await hand.click(named("Inner"));
  await hand.click(named("Inner body"));
  expect([isOpen("Outer body"), isOpen("Inner body")]).toEqual([true, true]);
  // Ask lies inside Outer but outside Inner, so the press closes Inner and leaves Outer.
  await hand.click(named("Ask"));
  expect([isOpen("Inner body"), isOpen("Sure?")]).toEqual([false, true]);
  await hand.click(named("Words"));
  expect(isOpen("Sure?")).toBe(true);
  await hand.click(named("Deeper"));
  // A press in the window's corner is outside everything, yet it takes away only the topmost
  // layer, Deeper, and not the dialog beneath.
  await hand.click({ x: 5, y: 5 });
  expect([isOpen("Deeper body"), isOpen("Sure?")]).toEqual([false, true]);
  await hand.click(named("Kind"));
  expect(named("Kind").matches(":open")).toBe(true);
  // The first Escape belongs to the select's open list; only the next one reaches the dialog.
  await userEvent.keyboard("{Escape}");
  expect([named("Kind").matches(":open"), isOpen("Sure?")]).toEqual([false, true]);
  await userEvent.keyboard("{Escape}");
  expect([isOpen("Sure?"), isOpen("Outer body")]).toEqual([false, true]);
  // Ask had the focus when the dialog opened and is still in the page, so it gets it back.
  expect(document.activeElement).toBe(named("Ask"));
  await hand.click({ x: 600, y: 500 });
  expect(isOpen("Outer body")).toBe(false);
});

test("questions are answered by what has the focus, and prompts by a text", async () => {
  show(<Questions />);
  // Lets one timer turn pass, so that the question is on screen before keys are sent.
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  // The promise is kept and awaited only after the keys: awaiting it here would never end, as
  // nothing would have answered.
  const save = ask({ title: "Save?", answers: [{ value: "save", label: "Save", kind: "primary" }] });
  await settled();
  // Shift+Tab moves the focus before Enter, and the null shows that Enter doesn't simply give the
  // primary answer.
  await userEvent.keyboard("{Shift>}{Tab}{/Shift}{Enter}");
  expect(await save).toBeNull();

  const deletion = confirmAction({ title: "Delete 3 pages?", action: "Delete", danger: true });
  await settled();
  // A deletion starts on Cancel, so Enter alone can't confirm it; it takes a Tab first.
  expect(document.activeElement?.textContent).toBe("Cancel");
  await userEvent.keyboard("{Tab}{Enter}");
  expect(await deletion).toBe(true);

  const name = askForText({ title: "Rename", label: "Name", value: "Old", action: "Rename" });
  await settled();
  // Typing replaces "Old" without clearing it first, and the spaces around the answer are trimmed.
  await userEvent.keyboard(" New {Enter}");
  expect(await name).toBe("New");
});

test("a tooltip stands in for the title, and gives it back; what can be read anyway has none", async () => {
  // The same text at two widths: at 300 pixels it can be read whole, at 30 it is cut off.
  const name = (width: number) => (
    <b title="Front cover" style={{ display: "block", width, overflow: "hidden", whiteSpace: "nowrap" }}>
      Front cover
    </b>
  );
  show(
    <>
      <Tooltips />
      {name(300)}
      {name(30)}
      <p style={{ width: 30, overflow: "hidden", whiteSpace: "nowrap", textOverflow: "ellipsis" }}>
        Back cover
      </p>
      <IconButton icon="group" label="Group" keys="Ctrl+G" />
    </>,
  );
  const tip = () => document.querySelector(".vm3-tooltip")?.textContent;
  const [whole, cut] = document.querySelectorAll<HTMLElement>("b[title]");
  await hand.move(cut!);
  await expect.poll(tip).toBe("Front cover");
  // Soon after another one a tip comes at once.
  await hand.move(whole!);
  // A fixed wait, since polling for no tip could succeed in a moment before a wrong one appears.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(tip()).toBeUndefined();
  // This paragraph has no title; its tip comes from its own cut-off text.
  await hand.move(document.querySelector("p")!);
  await expect.poll(tip).toBe("Back cover");
  const button = named("Group");
  await hand.move(button);
  // Name and keys are joined without a space because textContent runs the tip's parts together.
  await expect.poll(tip).toBe("GroupCtrl+G");
  // The title is empty while the tip shows, or the browser would add its own; leaving the button
  // restores it.
  expect(button.title).toBe("");
  await hand.move({ x: 900, y: 600 });
  expect([button.title, document.querySelector(".vm3-tooltip")]).toEqual(["Group (Ctrl+G)", null]);
});

test("a tooltip stands beside an upright bar and covers none of its buttons", async () => {
  show(
    <>
      <Tooltips />
      <div role="toolbar" style={{ display: "grid", width: 30 }}>
        <IconButton icon="group" label="Group" />
        <IconButton icon="undo" label="Undo" />
      </div>
    </>,
  );
  await hand.move(named("Group"));
  await expect.poll(() => document.querySelector(".vm3-tooltip")).not.toBe(null);
  const bar = document.querySelector("[role=toolbar]")!.getBoundingClientRect();
  const tip = document.querySelector(".vm3-tooltip")!.getBoundingClientRect();
  // Starting right of the bar's edge, the tip can't overlap Undo, which a tip below Group would.
  expect(tip.left).toBeGreaterThan(bar.right);
});
