import type { ReactNode } from "react";
import type { dragTypes } from "../timeline/drag-types.ts";

interface TileProps {
  readonly name: string;
  readonly title: string;
  /** The picture above the name */
  readonly children: ReactNode;
  readonly onClick: () => void;
  /** What the timeline takes from it */
  readonly drag?: { readonly type: (typeof dragTypes)[keyof typeof dragTypes]; readonly id: string };
}

/** Adds one ready-made thing: by a click at the playhead, by a drag where it is dropped. */
export function Tile({ name, title, children, onClick, drag }: TileProps) {
  return (
    <button
      type="button"
      className="kv-tile"
      title={title}
      // Who opens files by a double-click does the same here, and wants one.
      onClick={({ detail }) => detail < 2 && onClick()}
      draggable={drag !== undefined}
      onDragStart={(event) => {
        if (!drag) return;
        event.dataTransfer.setData(drag.type, drag.id);
        event.dataTransfer.effectAllowed = "copy";
      }}
    >
      <span className="pic">{children}</span>
      <b>{name}</b>
    </button>
  );
}

export function TileGroup({ name, children }: { readonly name: string; readonly children: ReactNode }) {
  return (
    <>
      <h3>{name}</h3>
      <div className="kv-tiles small" data-arrows>
        {children}
      </div>
    </>
  );
}

/** In the order in which the groups first appear */
export function groupsOf<Entry extends { readonly group: string }>(
  entries: readonly Entry[],
): readonly (readonly [string, readonly Entry[]])[] {
  const groups = new Map<string, Entry[]>();
  for (const entry of entries) groups.set(entry.group, [...(groups.get(entry.group) ?? []), entry]);
  return [...groups];
}
