import { desktop } from "../../bridge/desktop.ts";
import { Icon, useSlice } from "../../kit/index.ts";
import { openShellDialog } from "../shell.ts";
import { updates } from "./follow-updates.ts";
import { progressText } from "./wording.ts";
import "./updates.css";

/** A plain word in the title bar while there is something newer */
export function UpdatePill() {
  const state = useSlice(updates, (all) => all.state);
  if (!state) return null;
  const { status, latest, progress } = state;
  if (status === "installing") return <span className="vm3-button quiet vd-update-pill">Updating…</span>;
  if (status === "ready") {
    return (
      <button
        type="button"
        className="vm3-button quiet vd-update-pill"
        title={`Vemble ${latest} is ready. Restart to update — unsaved designs are asked about first.`}
        onClick={() => void desktop().updates?.install()}
      >
        <Icon name="sparkle" size={16} />
        Update ready <b>Restart</b>
      </button>
    );
  }
  if (status !== "available" && status !== "downloading") return null;
  const isHere = status === "available";
  return (
    <button
      type="button"
      className="vm3-button quiet vd-update-pill"
      title={isHere ? `Vemble ${latest} is available` : `Downloading Vemble ${latest}`}
      onClick={() => openShellDialog("settings", "updates")}
    >
      <i />
      {isHere ? `Vemble ${latest} available` : `Updating${progressText(progress)}`}
    </button>
  );
}
