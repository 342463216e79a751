/*
 * Covers the window with a hint at what can be opened while the shell's state says that something
 * is being dragged in.
 */
import { openableText } from "../../bridge/file-endings.ts";
import { CrabIcon } from "../../kit/mascots/crab.tsx";
import { useShell } from "../shell.ts";
import "./drop-overlay.css";

export function DropOverlay() {
  const dropping = useShell((state) => state.dropping);
  if (!dropping) return null;
  return (
    <div className="vd-drop" aria-hidden="true">
      <CrabIcon size={64} />
      <b>Drop to open</b>
      {openableText}
    </div>
  );
}
