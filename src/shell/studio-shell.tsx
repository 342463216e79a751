/*
 * Lays out the whole window from the shell's store: title bar, app frames, the body, the open
 * dialog and the overlays. `active` decides what the body shows and `dialog` which dialog stands
 * over it, so other code changes the screen by patching the store. Each part picks only the slice
 * it needs.
 */
import { Suspense, useLayoutEffect } from "react";
import { followMotion, Overlays } from "../kit/index.ts";
import { shellDialogs } from "./dialogs/registry.ts";
import { AppFrames } from "./frame/app-frames.tsx";
import { DialogGuard } from "./frame/dialog-guard.tsx";
import { DropOverlay } from "./frame/drop-overlay.tsx";
import { TitleBar } from "./frame/title-bar.tsx";
import { WorkspaceGuard } from "./frame/workspace-guard.tsx";
import { HomeScreen } from "./home/home-screen.tsx";
import { Later } from "./later.tsx";
import { designView } from "./parts.ts";
import { closeShellDialog, platformOf, useShell } from "./shell.ts";
import { TypedAhead } from "./typed-ahead.tsx";

/** The root of the page. Its marks carry the preferences to the stylesheets. */
export function StudioShell() {
  // Joined into one string so that equal marks compare as equal; an array would be new at every
  // pick. A focused Mac window at home gives "plimsa-app vd-app mac at-home". Platforms other than
  // "darwin", the web included, count as "pc".
  const marks = useShell((state) =>
    [
      "plimsa-app vd-app",
      platformOf(state) === "darwin" ? "mac" : "pc",
      state.fullscreen && "fullscreen",
      !state.focused && "blurred",
      state.active === "home" ? "at-home" : "editing",
    ]
      .filter(Boolean)
      .join(" "),
  );
  const accent = useShell(({ prefs }) => String(prefs.accent ?? "lilac"));
  const reduceMotion = useShell(({ prefs }) => !!prefs.reduceMotion);
  // What `followMotion` returns goes to React as the effect's cleanup.
  useLayoutEffect(() => followMotion(reduceMotion), [reduceMotion]);
  const pasteboard = useShell(({ prefs }) => String(prefs.pasteboard ?? "night"));
  // On the very root, since the host's questions stand beside this element.
  useLayoutEffect(
    () => void Object.assign(document.documentElement.dataset, { theme: "vemble-night", accent, pasteboard }),
    [accent, pasteboard],
  );
  // Body and dialog wait in separate Suspense boundaries, so a dialog that is still loading
  // doesn't blank the design behind it.
  return (
    <div className={marks}>
      <TitleBar />
      <AppFrames />
      <Suspense>
        <Body />
      </Suspense>
      <Suspense fallback={<TypedAhead />}>
        <Dialog />
      </Suspense>
      <DropOverlay />
      <Overlays />
    </div>
  );
}

function Body() {
  const tab = useShell(({ tabs, active }) => tabs.find(({ id }) => id === active));
  const inApp = useShell(({ apps, active }) => apps.some(({ id }) => id === active));
  // With an app in front this place stays empty. An `active` that matches neither an app nor a tab
  // shows the home screen.
  if (inApp) return null;
  if (!tab) return <HomeScreen />;
  // The key gives each tab its own guard and view, so an error in one design doesn't carry over to
  // the next.
  return (
    <WorkspaceGuard
      key={tab.id}
      title="This design can't be shown"
      text="Your work is safe: you can still save it with the tab's cross, or try to show it again."
      onRetry={designView.forget}
    >
      <Later part={designView} props={{ tab }} />
    </WorkspaceGuard>
  );
}

function Dialog() {
  const open = useShell(({ dialog }) => dialog);
  // Null without an open dialog, undefined for an id that the registry lacks; both draw nothing.
  const part = open && shellDialogs[open.id];
  if (!part) return null;
  // Keyed by id alone: opening the same dialog with another `detail` keeps it mounted and only
  // changes its props.
  return (
    <DialogGuard key={open.id}>
      <Later part={part} props={{ detail: open.detail, onClose: closeShellDialog }} />
    </DialogGuard>
  );
}
