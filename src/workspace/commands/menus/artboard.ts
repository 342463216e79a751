import { needing } from "../../../commands/command.ts";
import type { Workspace } from "../../workspace.ts";
import {
  addBeside,
  deleteBoard,
  duplicateBoard,
  fitBoardToArt,
  joinAsCarousel,
  rearrangeBoards,
} from "../artboards.ts";
import { dialogCommand, type Submenu } from "../command.ts";
import { selectBoard } from "../selection.ts";
import { newArtboard } from "./shared.ts";

const several = needing(
  "This is the only artboard.",
  ({ editor }: Workspace) => editor.state.get().doc.artboards.length > 1,
);

export const artboardMenu: Submenu = {
  label: "Artboard",
  items: [
    newArtboard,
    {
      label: "Add one beside this",
      run: ({ editor }) => selectBoard(editor, addBeside(editor)),
    },
    { label: "Duplicate artboard", run: ({ editor }) => duplicateBoard(editor) },
    {
      label: "Delete artboard",
      danger: true,
      enabled: several,
      run: ({ editor }) => deleteBoard(editor),
    },
    "divider",
    { label: "Fit artboard to art", run: ({ editor }) => fitBoardToArt(editor) },
    { label: "Rearrange all…", run: ({ editor }) => rearrangeBoards(editor) },
    {
      label: "Join as a seamless carousel",
      enabled: several,
      run: ({ editor }) => joinAsCarousel(editor),
    },
    dialogCommand("Resize to every format…", "resize"),
  ],
};
