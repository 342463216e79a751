import {
  type CSSProperties,
  type DragEvent,
  type KeyboardEvent,
  type MouseEvent,
  memo,
  type PointerEvent,
  useRef,
} from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { DropPosition } from "../../design/operations/stacking.ts";
import type { Layer, PictureRef } from "../../design/records/index.ts";
import { Icon, type IconName } from "../../kit/index.ts";
import { openLayerStyle } from "../layer-style.ts";
import { pressMask } from "./layer-actions.ts";
import { LayerBadges } from "./layer-badges.tsx";
import { LayerThumb } from "./layer-thumb.tsx";
import type { Drop, LayerRow, ListControl } from "./list-control.ts";
import { followSweep } from "./sweep.ts";

export interface RowActions {
  readonly control: ListControl;
  rowOf(id: string): LayerRow | undefined;
  focusRow(id: string): void;
  setNaming(id: string | null): void;
  setDrop(drop: Drop | null): void;
  drop(): void;
  /** The place of the row at this height of the window */
  rowAt(y: number): number | null;
}

interface LayerRowProps {
  readonly board: string;
  readonly layer: Layer;
  readonly depth: number;
  readonly name: string;
  readonly picture: PictureRef | undefined;
  readonly shows: string | undefined;
  readonly selected: boolean;
  readonly entered: boolean;
  readonly exported: boolean;
  readonly drop: DropPosition | null;
  readonly naming: boolean;
  /** By Tab, with its buttons */
  readonly reachable: boolean;
  readonly docked: boolean;
  readonly actions: RowActions;
}

export const LayerRowView = memo(function LayerRowView(props: LayerRowProps) {
  const { board, layer, depth, name, selected, naming, reachable, docked, actions } = props;
  const { control } = actions;
  const editor = useEditor();
  const sweeping = useRef(false);
  const { id, hidden, locked } = layer;
  const group = layer.kind === "group";
  const withRow = (act: (row: LayerRow) => void) => {
    const row = actions.rowOf(id);
    if (row) act(row);
  };

  const press = (event: KeyboardEvent<HTMLElement>) => {
    if (event.target !== event.currentTarget) return;
    const { key, altKey } = event;
    // After a click they move the layer on its page.
    if (!altKey && key.startsWith("Arrow") && event.currentTarget.hasAttribute("data-clicked")) return;
    if (key === "Enter" || key === "F2") actions.setNaming(id);
    else if (altKey && (key === "ArrowUp" || key === "ArrowDown")) {
      withRow((row) => control.move(row, key === "ArrowUp" ? "up" : "down"));
      actions.focusRow(id);
    } else if (!altKey && /^(Arrow|Home|End)/.test(key)) {
      withRow((row) => {
        const next = control.step(row, key);
        if (!next) return;
        control.click(next, { shiftKey: event.shiftKey });
        actions.focusRow(next.layer.id);
      });
    } else return;
    event.preventDefault();
    event.stopPropagation();
  };

  const dragOver = (event: DragEvent<HTMLElement>) => {
    if (!control.dragging) return;
    event.preventDefault();
    event.stopPropagation();
    const box = event.currentTarget.getBoundingClientRect();
    actions.setDrop({
      boardID: board,
      id,
      position: dropPosition((event.clientY - box.top) / box.height, group),
    });
  };

  const doubleClick = (event: MouseEvent) => {
    const target = event.target as Element;
    if (target.closest("button, input")) return;
    const { editContents } = editor.requests;
    if (docked && target.closest(".thumb") && layer.kind === "image" && !layer.paint && editContents)
      editContents(id);
    else if (!docked || target.closest(".name") || layer.kind === "adjust") actions.setNaming(id);
    else openLayerStyle(editor, id);
  };

  /** A press begins a sweep over further rows; the keyboard clicks. */
  const toggle = (field: "hidden" | "locked") => ({
    onPointerDown(event: PointerEvent) {
      if (event.button !== 0 || (event.altKey && field === "hidden")) return;
      withRow((row) => {
        const { at, pass, end } = control.sweep(row, field);
        sweeping.current = true;
        followSweep(at, actions.rowAt, {
          pass,
          end() {
            sweeping.current = false;
            end();
          },
        });
      });
    },
    onClick(event: MouseEvent) {
      event.stopPropagation();
      if (event.altKey && field === "hidden") withRow(control.showOnly);
      else if (event.detail === 0) withRow((row) => control.update(row, { [field]: !layer[field] }));
    },
  });

  const eye = (
    <RowButton
      reachable={reachable}
      icon={hidden ? (docked ? null : "eye-off") : "eye"}
      className={`eye ${hidden ? (docked ? "off" : "on") : ""}`}
      label={hidden ? "Show" : "Hide"}
      title={`${hidden ? "Show" : "Hide"} (Alt-click to show only this)`}
      {...toggle("hidden")}
    />
  );

  return (
    <div
      className={classOf(props)}
      data-layer={id}
      role="treeitem"
      aria-level={depth + 2}
      aria-selected={selected}
      aria-expanded={group ? !layer.collapsed : undefined}
      aria-label={name}
      tabIndex={reachable ? 0 : -1}
      style={{ "--depth": depth, "--label": layer.label } as CSSProperties}
      draggable={!naming}
      onPointerDown={(event) => event.currentTarget.setAttribute("data-clicked", "")}
      onBlur={(event) => event.currentTarget.removeAttribute("data-clicked")}
      onClick={(event) => withRow((row) => control.click(row, event))}
      onDoubleClick={doubleClick}
      onKeyDown={press}
      onDragStart={(event) => {
        if (sweeping.current) return event.preventDefault();
        event.dataTransfer.effectAllowed = "move";
        withRow((row) => event.dataTransfer.setData("text/plain", control.drag(row).join()));
      }}
      onDragOver={dragOver}
      onDrop={(event) => {
        if (!control.dragging) return;
        event.preventDefault();
        event.stopPropagation();
        actions.drop();
      }}
      onDragEnd={() => {
        control.endDrag();
        actions.setDrop(null);
      }}
    >
      {layer.label && <i className="vm3-label-dot" />}
      {docked && eye}
      <span className="indent" />
      {group ? (
        <RowButton
          reachable={reachable}
          className="fold"
          icon={layer.collapsed ? "chevron" : "chevron-down"}
          label={layer.collapsed ? "Open group" : "Close group"}
          onClick={(event) => {
            event.stopPropagation();
            withRow((row) => control.update(row, { collapsed: !layer.collapsed }));
          }}
        />
      ) : (
        <span className="fold" title={layer.clip ? "Clipped to the layer below" : undefined}>
          {layer.clip && <Icon name="clip" size={14} />}
        </span>
      )}
      <span className="thumb">
        <LayerThumb layer={layer} board={board} picture={props.picture} />
      </span>
      {docked && layer.mask && <MaskButton layer={layer} board={board} reachable={reachable} />}
      {naming ? (
        <NameField
          name={name}
          onDone={(text, byKey) => {
            actions.setNaming(null);
            if (text && text !== name) withRow((row) => control.update(row, { name: text }));
            if (byKey) actions.focusRow(id);
          }}
        />
      ) : (
        <span className="name">{name}</span>
      )}
      <span className="badges">
        <LayerBadges
          layer={layer}
          shows={props.shows}
          exported={props.exported}
          onStyle={(event) => {
            event.stopPropagation();
            // Its artboard comes into work first.
            withRow((row) => control.click(row));
            openLayerStyle(editor, id, "first");
          }}
        />
      </span>
      <RowButton
        reachable={reachable}
        className={`lock ${locked ? "on" : ""}`}
        icon={locked ? "lock" : "unlock"}
        label={locked ? "Unlock" : "Lock"}
        {...toggle("locked")}
      />
      {!docked && eye}
    </div>
  );
});

/** The middle of a group takes layers in. */
export function dropPosition(share: number, group: boolean): DropPosition {
  if (group && share > 0.3 && share < 0.7) return "inside";
  return share < 0.5 ? "above" : "below";
}

function classOf({ layer, selected, entered, drop }: LayerRowProps): string {
  const marks = {
    active: selected,
    "is-hidden": layer.hidden,
    "is-locked": layer.locked,
    "is-clipped": layer.clip,
    "is-scope": entered,
    [`drop-${drop}`]: drop,
  };
  const on = Object.entries(marks).flatMap(([name, applies]) => (applies ? name : []));
  return ["vm3-layer-row", ...on].join(" ");
}

interface RowButtonProps {
  readonly reachable: boolean;
  readonly icon: IconName | null;
  readonly label: string;
  readonly title?: string;
  readonly className?: string;
  readonly onClick: (event: MouseEvent) => void;
  readonly onPointerDown?: (event: PointerEvent) => void;
}

const RowButton = ({ reachable, icon, label, title = label, ...rest }: RowButtonProps) => (
  <button type="button" tabIndex={reachable ? 0 : -1} aria-label={label} title={title} {...rest}>
    {icon && <Icon name={icon} size={16} />}
  </button>
);

interface MaskButtonProps {
  readonly layer: Layer;
  readonly board: string;
  readonly reachable: boolean;
}

function MaskButton({ layer, board, reachable }: MaskButtonProps) {
  const editor = useEditor();
  const off = layer.mask?.enabled === false;
  return (
    <RowButton
      reachable={reachable}
      className={`mask ${off ? "off" : ""}`}
      icon="persona-photo"
      label="Layer mask"
      title={
        off
          ? "Layer mask (off) — Shift-click to turn it on"
          : "Layer mask — click to paint it, Shift-click to turn it off"
      }
      onClick={(event) => {
        event.stopPropagation();
        pressMask(editor, board, layer, event.shiftKey);
      }}
    />
  );
}

interface NameFieldProps {
  readonly name: string;
  /** With the text, or nothing when it was given up; by a key, or because something else was pressed */
  readonly onDone: (text: string | null, byKey: boolean) => void;
}

function NameField({ name, onDone }: NameFieldProps) {
  const key = useRef("");
  return (
    <input
      className="name"
      aria-label="Layer name"
      defaultValue={name}
      autoFocus
      onFocus={(event) => event.currentTarget.select()}
      onClick={(event) => event.stopPropagation()}
      data-editing
      onKeyDown={(event) => {
        if (event.key !== "Escape" && event.key !== "Enter") return;
        key.current = event.key;
        event.currentTarget.blur();
      }}
      onBlur={(event) => {
        // Another program came to the front: the name waits, half typed.
        if (document.activeElement === event.currentTarget) return;
        const text = key.current === "Escape" ? null : event.currentTarget.value.trim();
        onDone(text, key.current !== "");
      }}
    />
  );
}
