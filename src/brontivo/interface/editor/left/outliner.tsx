/*
 * Lists what is in the scene, grouped by kind, with buttons to choose, rename, hide and lock. The
 * lists of the scene go through groupsOf, which turns different records into rows of one shape,
 * and ItemRow draws them. A click goes to the selection of the editor; names and flags go through
 * editor.change, and the rows then follow from the scene. Which row is being renamed is known here
 * alone.
 */
import { useEffect, useRef, useState } from "react";
import { Icon, type IconName } from "../../../../kit/index.ts";
import { renameSceneItem, toggleItemFlag } from "../../../model/operations/items.ts";
import type { SceneDocument, SceneObject, SelectionRef } from "../../../model/records/index.ts";
import { useEditor, useEditorState, useScene } from "../context.ts";
import { isSelected } from "../create-editor.ts";
import "./outliner.css";

interface Row {
  /**
   * Kind and id, which lead from the row back to its record when it is chosen or changed.
   */
  readonly ref: SelectionRef;
  readonly name: string;
  /** Behind the name */
  readonly mark?: string;
  readonly icon: IconName;
  readonly hidden: boolean;
  readonly locked: boolean;
}

interface Group {
  /**
   * Also the React key of its section, so no two groups may share one.
   */
  readonly title: string;
  readonly rows: readonly Row[];
}

/** Everything that stands in the scene, by kind */
export function Outliner() {
  const editor = useEditor();
  // Picked in the order of Lists, which groupsOf takes apart by position.
  const groups = groupsOf(
    useScene(
      (scene) =>
        [
          scene.objects,
          scene.effects,
          scene.lights,
          scene.cameras,
          scene.paths,
          scene.activeCameraID,
        ] as const,
    ),
  );
  const selection = useEditorState((state) => state.selection);
  const [renamed, setRenamed] = useState<string | null>(null);
  const rows = useRef<HTMLDivElement>(null);
  // Empty unless exactly one thing is selected. As a plain string it lets the effect below run
  // when the choice changes, not at each render.
  const chosen = selection.length === 1 ? selection[0]!.id : "";
  useEffect(() => {
    // The class is set by ItemRow, and effects run once the page is up to date, so the new row is
    // found. With "nearest" the list stays still if the row is already in view.
    if (chosen) rows.current?.querySelector(".bv-row.on")?.scrollIntoView({ block: "nearest" });
  }, [chosen]);
  // This return has to stay below the hooks, as React needs the same ones in the same order at
  // each render.
  if (!groups.length)
    return (
      <p className="bv-bare">
        The stage is empty. Add a character, a room or a landscape from <b>Add</b>.
      </p>
    );

  const choose = (ref: SelectionRef, isMore: boolean) => {
    if (!isMore) return editor.select([ref]);
    // If taking the row out makes the list shorter, it was selected and is now dropped; else it
    // joins at the end. With a and b selected, b leaves one of two, so a remains; c leaves both,
    // so the result is a, b, c.
    const others = selection.filter(({ id }) => id !== ref.id);
    editor.select(others.length < selection.length ? others : [...selection, ref]);
  };
  return (
    <div ref={rows} className="bv-rows vm3-scroller">
      {groups.map(({ title, rows }) => (
        <section key={title} aria-label={title}>
          <header>
            <span>{title}</span>
            <span>{rows.length}</span>
          </header>
          {rows.map((row) => (
            <ItemRow
              key={row.ref.id}
              row={row}
              isOn={isSelected(selection, row.ref)}
              isRenamed={renamed === row.ref.id}
              onChoose={(isMore) => choose(row.ref, isMore)}
              onFlip={(flag) => editor.change((scene) => toggleItemFlag(scene, row.ref, flag))}
              onRename={() => setRenamed(row.ref.id)}
              onName={(name) => {
                // The field closes in either case; an empty name leaves the scene as it was.
                setRenamed(null);
                if (name) editor.change((scene) => renameSceneItem(scene, row.ref, name), "Rename");
              }}
            />
          ))}
        </section>
      ))}
    </div>
  );
}

interface ItemRowProps {
  readonly row: Row;
  readonly isOn: boolean;
  readonly isRenamed: boolean;
  /**
   * True with Shift, Ctrl or the Command key held: the row is added to the selection or taken out,
   * and the others stay.
   */
  readonly onChoose: (isMore: boolean) => void;
  readonly onFlip: (flag: "hidden" | "locked") => void;
  readonly onRename: () => void;
  /** Empty when nothing was typed, or Escape pressed */
  readonly onName: (name: string) => void;
}

/**
 * While renamed, the row has a field in place of its button. A double click sends two plain clicks
 * first, so the row is already selected when its name opens.
 */
function ItemRow({ row, isOn, isRenamed, onChoose, onFlip, onRename, onName }: ItemRowProps) {
  // Without the default, the name would end in "undefined". The mark is joined on for show alone:
  // NameField gets the bare name, so the mark can't be saved with it.
  const { name, mark = "", icon, hidden, locked } = row;
  return (
    <div className={`bv-row ${isOn ? "on" : ""} ${hidden ? "dim" : ""}`}>
      {isRenamed ? (
        <span className="name">
          <Icon name={icon} size={14} />
          <NameField name={name} onName={onName} />
        </span>
      ) : (
        <button
          type="button"
          className="name"
          aria-pressed={isOn}
          onClick={(event) => onChoose(event.shiftKey || event.ctrlKey || event.metaKey)}
          onDoubleClick={onRename}
        >
          <Icon name={icon} size={14} />
          <span>{name + mark}</span>
        </button>
      )}
      <RowSwitch
        isOn={hidden}
        icon={hidden ? "eye-off" : "eye"}
        label={hidden ? "Show" : "Hide"}
        onClick={() => onFlip("hidden")}
      />
      <RowSwitch
        isOn={locked}
        icon={locked ? "lock" : "unlock"}
        label={locked ? "Unlock" : "Lock"}
        onClick={() => onFlip("locked")}
      />
    </div>
  );
}

interface RowSwitchProps {
  readonly isOn: boolean;
  readonly icon: IconName;
  /**
   * Says what a click will do, not how things stand: "Show" while the thing is hidden.
   */
  readonly label: string;
  readonly onClick: () => void;
}

/** Seen while the pointer is over the row, or while it is on */
const RowSwitch = ({ isOn, icon, label, onClick }: RowSwitchProps) => (
  <button type="button" className={isOn ? "kept" : ""} title={label} aria-label={label} onClick={onClick}>
    <Icon name={icon} size={14} />
  </button>
);

/**
 * The input holds its own text until it loses focus. Enter and Escape both end in a blur, so
 * onName is called from one place.
 */
function NameField({ name, onName }: { readonly name: string; readonly onName: (name: string) => void }) {
  return (
    <input
      ref={(input) => input?.select()}
      aria-label="Name"
      defaultValue={name}
      data-editing
      onBlur={({ currentTarget }) => onName(currentTarget.value.trim())}
      onKeyDown={(event) => {
        // Must come before the blur, which runs onBlur at once: the emptied field then gives an
        // empty name, and nothing is renamed.
        if (event.key === "Escape") event.currentTarget.value = "";
        if (event.key === "Escape" || event.key === "Enter") event.currentTarget.blur();
      }}
    />
  );
}

type Lists = readonly [
  SceneDocument["objects"],
  SceneDocument["effects"],
  SceneDocument["lights"],
  SceneDocument["cameras"],
  SceneDocument["paths"],
  string | undefined,
];

/**
 * Groups without rows fall away at the end, so an empty scene gives an empty list, and Outliner
 * shows its hint instead.
 */
function groupsOf([objects, effects, lights, cameras, paths, shot]: Lists): Group[] {
  const rows = (
    kind: SelectionRef["kind"],
    items: readonly {
      readonly id: string;
      readonly name: string;
      readonly hidden: boolean;
      readonly locked: boolean;
    }[],
    icon: IconName,
  ): Row[] =>
    items.map(({ id, name, hidden, locked }) => ({ ref: { kind, id }, name, icon, hidden, locked }));
  // Splits the objects in two: those with a character or a pet, and the rest. They go to rows one
  // by one because each has its own icon, while the other kinds share one.
  const things = (isLiving: boolean): Row[] =>
    objects
      .filter(({ character, pet }) => Boolean(character || pet) === isLiving)
      .flatMap((object) => rows("object", [object], objectIcon(object)));
  return [
    { title: "Characters & animals", rows: things(true) },
    { title: "Objects", rows: things(false) },
    { title: "Magic", rows: rows("effect", effects, "sparkle") },
    { title: "Lights", rows: rows("light", lights, "bulb") },
    {
      title: "Cameras",
      rows: rows("camera", cameras, "camera").map((row) =>
        row.ref.id === shot ? { ...row, mark: " · shot" } : row,
      ),
    },
    { title: "Movement", rows: rows("path", paths, "route") },
  ].filter((group) => group.rows.length);
}

/**
 * The first match wins, so the order counts: an object with both a pet and a character gets the
 * paw.
 */
export function objectIcon(object: SceneObject): IconName {
  if (object.pet) return "paw";
  if (object.character) return "users";
  if (object.terrain) return "mountain";
  if (object.water) return "globe";
  if (object.greenery || object.grassPatch) return "leaf";
  if (object.structure) return "castle";
  return object.card ? "image" : "cube";
}
