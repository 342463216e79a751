import { needing } from "../../../commands/command.ts";
import { layerEffectKinds } from "../../../panels/effects/effect-kinds.ts";
import { openLayerStyle } from "../../../panels/layer-style.ts";
import { layerActions } from "../../../panels/layers/layer-actions.ts";
import type { Command, Submenu } from "../command.ts";
import {
  allLocked,
  changeMask,
  makeClippingMask,
  releaseClippingMask,
  toggleLock,
} from "../layer-operations.ts";
import { clearLayerStyle, copyLayerStyle, hasLayerStyleCopy, pasteLayerStyle } from "../layer-style.ts";
import { mergeDown, mergeVisible, rasterizeSelected } from "../pixels/merge.ts";
import { layerViaCopy, selectionOnBoard } from "../pixels/pixel-commands.ts";
import {
  atLeast,
  canBeRasterized,
  first,
  one,
  selectionOf,
  some,
  someGroup,
  someLayer,
} from "../selection.ts";
import { editContents } from "../smart-object.ts";

const stylePage = (label: string, page?: Parameters<typeof openLayerStyle>[2]): Command => ({
  label: `${label}…`,
  enabled: one,
  run: (workspace) => openLayerStyle(workspace.editor, first(workspace)!.id, page),
});

const layerStyle: Submenu = {
  label: "Layer style",
  enabled: some,
  items: [
    stylePage("Blending options"),
    ...layerEffectKinds.map(({ key, label }) => stylePage(label, key)),
    "divider",
    { label: "Copy layer style", enabled: one, run: ({ editor }) => copyLayerStyle(editor) },
    {
      label: "Paste layer style",
      enabled: needing("Copy a layer style first.", hasLayerStyleCopy),
      run: ({ editor }) => pasteLayerStyle(editor),
    },
    { label: "Clear layer style", enabled: some, run: ({ editor }) => clearLayerStyle(editor) },
  ],
};

const masked = someLayer("Select a layer with a mask first.", (layer) => Boolean(layer.mask));

const layerMask: Submenu = {
  label: "Layer mask",
  enabled: some,
  items: [
    { label: "Reveal all", run: ({ editor }) => changeMask(editor, "reveal") },
    { label: "Hide all", run: ({ editor }) => changeMask(editor, "hide") },
    {
      label: "Disable",
      opposite: { label: "Enable", shows: (workspace) => first(workspace)?.mask?.enabled === false },
      enabled: masked,
      run: ({ editor }) => changeMask(editor, "toggle"),
    },
    { label: "Delete", enabled: masked, run: ({ editor }) => changeMask(editor, "delete") },
  ],
};

export const layerMenu: Submenu = {
  label: "Layer",
  items: [
    {
      label: "New",
      items: [
        { label: "Layer", shortcut: "⇧⌘N", run: ({ editor }) => layerActions(editor).newLayer() },
        {
          label: "Layer via copy",
          shortcut: "⌘J",
          enabled: some,
          run: (workspace) => void layerViaCopy(workspace, false),
        },
        {
          label: "Layer via cut",
          shortcut: "⇧⌘J",
          enabled: needing(
            "Select a layer and an area of it first.",
            (workspace) => some(workspace) && selectionOnBoard(workspace.editor) !== null,
          ),
          run: (workspace) => void layerViaCopy(workspace, true),
        },
        {
          label: "Group from layers",
          shortcut: "⌘G",
          enabled: some,
          run: ({ editor }) => layerActions(editor).group(),
        },
      ],
    },
    { label: "Duplicate layer", enabled: some, run: ({ editor }) => layerActions(editor).duplicate() },
    { label: "Delete layer", enabled: some, run: ({ editor }) => layerActions(editor).remove() },
    "divider",
    layerStyle,
    layerMask,
    { label: "New adjustment layer", run: ({ editor }) => layerActions(editor).addAdjustment() },
    "divider",
    {
      label: "Create clipping mask",
      shortcut: "⌥⌘G",
      enabled: some,
      checked: (workspace) => first(workspace)?.clip === true,
      run: ({ editor }) => layerActions(editor).clip(),
    },
    {
      label: "Make clipping mask (top layer clips the rest)",
      shortcut: "⌘7",
      enabled: atLeast(2),
      run: ({ editor }) => makeClippingMask(editor),
    },
    {
      label: "Release clipping mask",
      shortcut: "⌥⌘7",
      enabled: some,
      run: ({ editor }) => releaseClippingMask(editor),
    },
    "divider",
    { label: "Group layers", enabled: some, run: ({ editor }) => layerActions(editor).group() },
    {
      label: "Ungroup layers",
      shortcut: "⇧⌘G",
      enabled: someGroup,
      run: ({ editor }) => layerActions(editor).ungroup(),
    },
    {
      label: "Lock layers",
      opposite: {
        label: "Unlock layers",
        shows: ({ editor }) => allLocked(selectionOf(editor).layers),
      },
      shortcut: "⌘/",
      enabled: some,
      run: ({ editor }) => toggleLock(editor),
    },
    "divider",
    {
      label: "Smart objects",
      enabled: one,
      items: [
        {
          label: "Convert to smart object",
          opposite: { label: "Edit contents", shows: (workspace) => Boolean(first(workspace)?.smart) },
          run: ({ editor }) => editContents(editor),
        },
      ],
    },
    {
      label: "Rasterize layer",
      enabled: canBeRasterized,
      run: (workspace) => void rasterizeSelected(workspace),
    },
    { label: "Merge down", shortcut: "⌘E", enabled: some, run: mergeDown },
    { label: "Merge visible", shortcut: "⇧⌘E", run: mergeVisible },
  ],
};
