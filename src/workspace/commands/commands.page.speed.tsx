import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { menuCommands } from "../../commands/keys/key-commands.ts";
import type { PaletteCommand } from "../../commands/menu-item.ts";
import { CommandPalette } from "../../commands/palette/command-palette.tsx";
import { editorCommands } from "./editor-commands.ts";
import { square, testWorkspace } from "./test-workspace.ts";
import "../../kit/tokens.css";

const place = document.body.appendChild(document.createElement("div"));

const commands = Array.from(
  { length: 400 },
  (_, index): PaletteCommand => ({
    id: `command ${index}`,
    label: `${["Arrange", "Bring", "Convert", "Distribute"][index % 4]} the layers ${index}`,
    group: "Object › Arrange",
    shortcut: "⇧⌘S",
    run: () => undefined,
  }),
);

/** The time of the slowest command that changes only records */
async function slowestCommand(): Promise<number> {
  const { workspace, editor, select } = testWorkspace(
    Array.from({ length: 200 }, (_, index) =>
      square(`layer ${index}`, { x: (index * 7) % 90, y: (index * 13) % 90, z: index }),
    ),
  );
  const { doc } = editor.history;
  const ids = doc.artboards[0].layers.map(({ id }) => id);
  const paths =
    /^menu:(?:Object\/(?:Arrange|Align|Distribute|Flip|Lock)|Layer\/(?:Group|Lock|Duplicate|Delete))/;
  const times: [number, string][] = [];
  for (const { command, ids: names } of menuCommands(editorCommands, workspace)) {
    if (!paths.test(names[0])) continue;
    const time = await medianTime(() => {
      editor.history.reset(doc);
      select(...ids);
      void command.run(workspace);
    }, 3);
    times.push([time, names[0]]);
  }
  times.sort(([a], [b]) => b - a);
  return times[0][0];
}

export default [
  {
    name: "Palette, from the key to the list of 400 commands",
    limit: 16,
    measure: () =>
      medianTime(() => {
        const root = createRoot(place);
        flushSync(() => root.render(<CommandPalette commands={commands} onClose={() => undefined} />));
        void place.offsetHeight;
        root.unmount();
      }, 11),
  },
  { name: "The slowest command on 200 layers", limit: 50, measure: slowestCommand },
] satisfies Figure[];
