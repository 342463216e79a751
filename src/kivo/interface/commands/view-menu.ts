/*
 * Holds the commands that switch pages, the one that fits the timeline into view, and the View and
 * Help menus. The pages' commands write the page into the editor's state, which the gates of other
 * commands read to decide whether they may run.
 */
import type { Command, Submenu } from "../../../commands/command.ts";
import type { KivoEditor, PageID } from "../editor/context.ts";
import { onEdit } from "./on-pages.ts";

/**
 * Not gated by a page, or there would be no way back from the others by key.
 */
const page = (id: PageID, label: string, shortcut: string): Command<KivoEditor> => ({
  label,
  shortcut,
  checked: ({ state }) => state.get().page === id,
  run: ({ state }) => state.patch({ page: id }),
});

/** Each page of the editor by its command */
export const showPage: Readonly<Record<PageID, Command<KivoEditor>>> = {
  edit: page("edit", "Edit", "⇧1"),
  color: page("color", "Color", "⇧2"),
  audio: page("audio", "Audio", "⇧3"),
  deliver: page("deliver", "Deliver", "⇧4"),
};

export const zoomToFit = onEdit({
  label: "Zoom to fit",
  shortcut: "⇧Z",
  run: ({ timeline }) => timeline.get()?.fit(),
});

/**
 * The pages stand in the order of showPage's keys.
 */
export const viewMenu: Submenu<KivoEditor> = {
  label: "View",
  items: [...Object.values(showPage), "divider", zoomToFit],
};

export const helpMenu: Submenu<KivoEditor> = {
  label: "Help",
  items: [
    { label: "Keyboard shortcuts", shortcut: "?", run: ({ state }) => state.patch({ shortcuts: true }) },
    { label: "Report a problem…", run: ({ doors }) => doors.report() },
  ],
};
