import { useState } from "react";
import { expect, test } from "vitest";
import { hand } from "../../../tests/page/hand.ts";
import { named, show } from "../../../tests/page/show.tsx";
import { Modal, Overlays } from "../index.ts";

const done: string[] = [];
const start = ["Ann", "Ben", "Cleo"];

const there = { x: 60, y: 20 };

/** All buttons lie at one place, whatever shows. */
function Studio() {
  const [screen, setScreen] = useState("library");
  const [rows, setRows] = useState(start);
  const go = (next: string) => () => {
    done.push(next);
    setScreen(next);
  };
  const style = { position: "fixed", inset: "0 auto auto 0", width: 120, height: 40 } as const;
  return (
    <>
      <Overlays />
      {screen === "library" ? (
        <main>
          <button type="button" style={style} onClick={go("scene")} aria-label="Open" />
        </main>
      ) : (
        <main key="scene">
          {rows.slice(0, 1).map((row) => (
            <button
              type="button"
              key={row}
              style={style}
              aria-label="Remove"
              onClick={() => {
                done.push(row);
                setRows(rows.slice(1));
                if (rows.length === 2) setScreen("question");
              }}
            />
          ))}
        </main>
      )}
      {screen === "question" && (
        <Modal title="Sure?" onClose={go("closed")}>
          <button type="button" style={style} onClick={go("answered")} aria-label="Yes" />
        </Modal>
      )}
    </>
  );
}

test("the second half of a double click doesn't reach a screen or dialog that the first half brought up", async () => {
  show(<Studio />);
  await hand.doubleClick(there);
  expect(done).toEqual(["scene"]);
  // Row after row on one screen, then a question under the pointer
  await hand.doubleClick(there);
  expect(done).toEqual(["scene", "Ann", "Ben"]);
  await hand.press(undefined, 3);
  await hand.release(3);
  expect(done).toHaveLength(3);
  await hand.click(named("Yes"));
  expect(done.at(-1)).toBe("answered");
});
