/*
 * Shows a dialog with a row for each command that may have a shortcut of the user's own, and
 * records new chords for them. The commands are gathered once when it opens, while the chords are
 * read from the shared keymap store, so every save redraws the rows. A click on a row's keys marks
 * its command as recorded; the next chord then goes through `withShortcut`, which works out new
 * overrides, and `saveKeymap` stores them. Presets and resets go the same way: the map is never
 * edited in place, a new one is saved.
 */
import { useMemo, useState, useSyncExternalStore } from "react";
import { keysText } from "../../base/platform.ts";
import { Button, IconButton, Modal, SegmentedControl, TextField } from "../../kit/index.ts";
import type { CommandSet, KeyCommand } from "../command.ts";
import { type Chord, formatShortcut } from "./chord.ts";
import { allCommands, keyCommands } from "./key-commands.ts";
import { keyPresets, type PresetID } from "./key-presets.ts";
import { type Keymap, keymap, saveKeymap, shortcutFor } from "./keymap.ts";
import { useRecording } from "./use-recording.ts";
import "./keyboard-shortcuts.css";

const presetOptions = (Object.keys(keyPresets) as PresetID[]).map((value) => ({
  value,
  label: keyPresets[value].label,
  title: keyPresets[value].note,
}));

interface KeyboardShortcutsProps<Context> {
  readonly set: CommandSet<Context>;
  readonly context: Context;
  readonly onClose: () => void;
}

/** Every command with its keys: press new ones, and they act at once. */
export function KeyboardShortcuts<Context>({ set, context, onClose }: KeyboardShortcutsProps<Context>) {
  // Worked out once, since each call of `keyCommands` makes new records. `recorded` and
  // `withShortcut` compare commands by identity, so a fresh list on each render would lose the row
  // that is being recorded.
  const [commands] = useState(() => keyCommands(set, context));
  // The map is a parameter, so that `withShortcut` can ask about overrides that aren't saved yet.
  const shortcutOf: ShortcutOf = (command, map) => shortcutFor(map, command, set.presets);
  const map = useSyncExternalStore(keymap.subscribe, keymap.get);
  const [search, setSearch] = useState("");
  const [note, setNote] = useState("");
  const [recorded, setRecorded] = useState<KeyCommand | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the presets stay as they are
  const groups = useMemo(() => groupsOf(commands, map, search, shortcutOf), [commands, map, search]);

  useRecording(recorded !== null, (chord) => {
    // Ends the recording on every path below. This closure still holds the command in `recorded`,
    // so it can be used after the state was set to null.
    setRecorded(null);
    // Null leaves the shortcut as it was. An empty chord is something else: it goes on and clears
    // the shortcut.
    if (chord === null) return;
    // Fixed commands are not in `commands`, so `withShortcut` would give their chord away without
    // noticing. They have to be looked up in the full list first.
    const kept = allCommands(set, context).find(
      ({ ids, builtIn }) => set.fixed?.has(ids[0]) && builtIn === chord,
    );
    if (kept) {
      setNote(`${formatShortcut(chord)} stays with “${kept.label}”.`);
      return;
    }
    const { overrides, from } = withShortcut(map, commands, recorded!, chord, shortcutOf);
    saveKeymap({ ...map, overrides });
    const keys = formatShortcut(chord);
    setNote(from ? `${keys} moved from “${from}”.` : chord ? `Set to ${keys}.` : "Shortcut cleared.");
  });

  const changed = Object.keys(map.overrides).length > 0;
  return (
    <Modal
      title="Keyboard shortcuts"
      eyebrow="Make Vemble yours"
      onClose={() => (recorded ? setRecorded(null) : onClose())}
      wide
      className="vemble-keys"
    >
      <div className="top">
        {set.presets && (
          <SegmentedControl
            radio
            label="Preset"
            value={map.preset}
            options={presetOptions}
            onChange={(preset) => {
              // The overrides stay, and go on winning over the newly chosen preset.
              saveKeymap({ ...map, preset });
              setNote(`${keyPresets[preset].label} shortcuts are on.`);
            }}
          />
        )}
        <TextField
          data-focus
          icon="search"
          label="Find a command or a shortcut"
          placeholder="Find a command or a shortcut…"
          value={search}
          // What is typed here is no shortcut.
          onFocus={() => setRecorded(null)}
          onChange={setSearch}
        />
        <Button
          kind="quiet"
          disabled={!changed}
          onClick={() => {
            // Only the overrides go; the chosen preset stays.
            saveKeymap({ ...map, overrides: {} });
            setNote("Your own changes were cleared.");
          }}
        >
          Reset my changes
        </Button>
      </div>
      <p role="status">{note}</p>
      <div className="groups vm3-scroller">
        <div>
          {groups.map(([name, members]) => (
            <section key={name} aria-label={name}>
              <h3>{name}</h3>
              {members.map((command) => (
                <Row
                  key={command.ids[0]}
                  command={command}
                  map={map}
                  chord={shortcutOf(command, map)}
                  recorded={command === recorded}
                  onRecord={() => setRecorded(command)}
                />
              ))}
            </section>
          ))}
          {set.byHand && !search && <ByHand rows={set.byHand} />}
        </div>
      </div>
    </Modal>
  );
}

/**
 * These rows have no command behind them, so there is nothing to record or reset. The search
 * doesn't look through them: they are hidden as soon as something is typed.
 */
const ByHand = ({ rows }: { readonly rows: NonNullable<CommandSet<never>["byHand"]> }) => (
  <section aria-label="By hand">
    <h3>By hand</h3>
    {rows.map(({ label, keys }) => (
      <div className="row" key={label}>
        <span>{label}</span>
        <kbd>{keysText(keys)}</kbd>
      </div>
    ))}
  </section>
);

type ShortcutOf = (command: KeyCommand, map: Keymap) => Chord | null;

interface RowProps {
  readonly command: KeyCommand;
  readonly map: Keymap;
  readonly chord: Chord | null;
  readonly recorded: boolean;
  readonly onRecord: () => void;
}

function Row({ command, map, chord, recorded, onRecord }: RowProps) {
  const { ids, label, group } = command;
  const keys = formatShortcut(chord);
  // Asks whether an entry exists, not whether it holds a chord: a shortcut cleared with "" counts
  // as the user's own too and can be reset. The entry may stand under any of the command's ids.
  const own = ids.some((id) => Object.hasOwn(map.overrides, id));
  // The first part is already the section's heading: "Object › Path › Join" leaves "Path › Join",
  // and "Object" alone leaves nothing to show.
  const submenus = group.split(" › ").slice(1).join(" › ");
  return (
    <div className="row">
      <span>
        {label}
        {submenus && <small> · {submenus}</small>}
      </span>
      {own && (
        <IconButton
          small
          icon="undo"
          size={12}
          label="Reset shortcut"
          title="Back to the preset's shortcut"
          onClick={() => saveKeymap({ ...map, overrides: without(map.overrides, ids) })}
        />
      )}
      <button
        type="button"
        className={`${own ? "own" : ""} ${keys ? "" : "empty"} ${recorded ? "recorded" : ""}`}
        aria-label={`Shortcut of ${label}: ${keys || "none"}`}
        onClick={onRecord}
      >
        {recorded ? "Press keys…" : keys || "Add"}
      </button>
    </div>
  );
}

const firstGroups = ["Tools", "File", "Edit", "Object", "Artboard", "Type", "View", "Help"];

/**
 * Label, group and keys are searched as one lowercase text in the form shown here, so "ctrl+s"
 * also finds "Ctrl+Shift+S" where keys are written that way. An empty search matches everything,
 * and a group without a match gets no section.
 */
function groupsOf(commands: readonly KeyCommand[], map: Keymap, search: string, shortcutOf: ShortcutOf) {
  const wanted = search.toLowerCase();
  const found = commands.filter((command) =>
    `${command.label} ${command.group} ${formatShortcut(shortcutOf(command, map))}`
      .toLowerCase()
      .includes(wanted),
  );
  const nameOf = ({ group }: KeyCommand) => group.split(" › ")[0];
  const names = [...new Set(found.map(nameOf))];
  // Groups that aren't listed all get rank 8, one past "Help". The sort is stable, so they follow
  // in the order in which they were found.
  const rank = (name: string) =>
    firstGroups.includes(name) ? firstGroups.indexOf(name) : firstGroups.length;
  return names
    .sort((a, b) => rank(a) - rank(b))
    .map((name) => [name, found.filter((command) => nameOf(command) === name)] as const);
}

const without = (overrides: Keymap["overrides"], ids: readonly string[]): Keymap["overrides"] =>
  Object.fromEntries(Object.entries(overrides).filter(([id]) => !ids.includes(id)));

/** Gives the chord to the command. Whoever had it loses it; `from` names them. */
function withShortcut(
  map: Keymap,
  commands: readonly KeyCommand[],
  command: KeyCommand,
  chord: Chord,
  shortcutOf: ShortcutOf,
): { overrides: Keymap["overrides"]; from: string | undefined } {
  // Entries under all of the command's ids go before the new one is written under the first, so a
  // command never keeps two overrides.
  let overrides: Keymap["overrides"] = { ...without(map.overrides, command.ids), [command.ids[0]]: chord };
  let from: string | undefined;
  // An empty chord is taken from nobody.
  for (const other of chord ? commands : []) {
    if (other === command || shortcutOf(other, { ...map, overrides }) !== chord) continue;
    // The loser needs an empty chord, not just a removed entry. If "Mod+L" is built into B and
    // goes to A, removing B's entry would let B fall back to "Mod+L" again; "" keeps it without a
    // key.
    overrides = { ...without(overrides, other.ids), [other.ids[0]]: "" };
    // If several commands had the chord, all lose it and the last one is named.
    from = other.label;
  }
  return { overrides, from };
}
