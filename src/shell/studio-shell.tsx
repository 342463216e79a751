import { useLayoutEffect } from "react";
import { Overlays } from "../kit/index.ts";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import { shellDialogs } from "./dialogs/registry.ts";
import { editorInputs } from "./editor-inputs.ts";
import { DropOverlay } from "./frame/drop-overlay.tsx";
import { TitleBar } from "./frame/title-bar.tsx";
import { WorkspaceGuard } from "./frame/workspace-guard.tsx";
import { HomeScreen } from "./home/home-screen.tsx";
import { closeShellDialog, platformOf, useShell } from "./shell.ts";

/** The root of the page. Its marks carry the preferences to the stylesheets. */
export function StudioShell() {
  const marks = useShell((state) =>
    [
      "plimsa-app vd-app",
      platformOf(state) === "darwin" ? "mac" : "pc",
      state.fullscreen && "fullscreen",
      !state.focused && "blurred",
      state.active === "home" ? "at-home" : "editing",
      state.prefs.reduceMotion && "calm",
    ]
      .filter(Boolean)
      .join(" "),
  );
  const accent = useShell(({ prefs }) => String(prefs.accent ?? "lilac"));
  const pasteboard = useShell(({ prefs }) => String(prefs.pasteboard ?? "night"));
  // On the very root, since the host's questions stand beside this element.
  useLayoutEffect(
    () => void Object.assign(document.documentElement.dataset, { theme: "vemble-night", accent, pasteboard }),
    [accent, pasteboard],
  );
  return (
    <div className={marks}>
      <TitleBar />
      <Body />
      <Dialog />
      <DropOverlay />
      <Overlays />
    </div>
  );
}

function Body() {
  const tab = useShell(({ tabs, active }) => tabs.find(({ id }) => id === active));
  if (!tab) return <HomeScreen />;
  return (
    <WorkspaceGuard key={tab.id}>
      <EditorWorkspace {...editorInputs(tab)} />
    </WorkspaceGuard>
  );
}

function Dialog() {
  const open = useShell(({ dialog }) => dialog);
  const Shown = open && shellDialogs[open.id];
  return Shown && <Shown detail={open.detail} onClose={closeShellDialog} />;
}
