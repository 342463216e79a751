import { desktop } from "../../bridge/desktop.ts";
import type { UpdateState } from "../../bridge/records.ts";
import { Button, Icon, PrefChoice, PrefRow, Switch, useSlice } from "../../kit/index.ts";
import { setPrefs } from "../preferences.ts";
import { useShell } from "../shell.ts";
import { updates } from "./follow-updates.ts";
import { ago, megabytes } from "./wording.ts";
import "./updates.css";

/** The page of the settings that tells how new this Vemble is */
export function Updates() {
  const state = useSlice(updates, (all) => all.state);
  const auto = useShell(({ prefs }) => prefs.autoUpdate !== false);
  const isBeta = useShell(({ prefs }) => prefs.updateChannel === "beta");
  if (!state)
    return <p>Updates are handled by your browser here — Vemble on the web is always the newest version.</p>;
  const { latest, current, notes } = state;
  return (
    <>
      <UpdateCard state={state} />
      {notes.length > 0 && latest !== current && (
        <section className="vd-update-notes">
          <b>{`What’s new in ${latest}`}</b>
          <ul>
            {notes.map((note) => (
              <li key={note}>{note}</li>
            ))}
          </ul>
        </section>
      )}
      <PrefChoice
        title="Update channel"
        note={
          isBeta
            ? "You get test builds first — thank you! Switching back to Stable takes effect at the next stable release."
            : "Finished, tested releases."
        }
        value={isBeta ? "beta" : "stable"}
        options={[
          ["stable", "Stable"],
          ["beta", "Beta"],
        ]}
        onChange={(updateChannel) => void setPrefs({ updateChannel })}
      />
      <PrefRow
        title="Download updates automatically"
        note="Vemble fetches new versions in the background and installs them when you restart. Turn off to choose when to download."
      >
        <Switch
          hideLabel
          label="Download updates automatically"
          checked={auto}
          onChange={(autoUpdate) => void setPrefs({ autoUpdate })}
        />
      </PrefRow>
    </>
  );
}

const sentences: Readonly<Record<UpdateState["status"], (latest: string) => string>> = {
  idle: () => "Vemble checks for updates by itself.",
  checking: () => "Checking for updates…",
  current: () => "Vemble is up to date.",
  available: (latest) => `Vemble ${latest} is available.`,
  downloading: (latest) => `Downloading Vemble ${latest}…`,
  ready: (latest) => `Vemble ${latest} is ready to install.`,
  installing: () => "Installing…",
  error: () => "The update hit a snag.",
  dev: () => "Updates are off in this development build.",
};

function UpdateCard({ state }: { readonly state: UpdateState }) {
  const { status, latest, current, checkedAt, error, progress, download, platform } = state;
  const icon = status === "ready" ? "sparkle" : status === "current" ? "check" : "download";
  const facts = [
    `You have Vemble ${current}`,
    ...(latest && latest !== current ? [`newest is ${latest}`] : []),
    ...(checkedAt === null ? [] : [`last checked ${ago(checkedAt)}`]),
  ];
  return (
    <section className="vd-update">
      <Icon name={icon} size={20} />
      <div>
        <b>{sentences[status](latest ?? "")}</b>
        <small>{facts.join(" · ")}</small>
        {status === "error" && error && <p role="alert">{error}</p>}
        {status === "downloading" && (
          <>
            <progress {...(progress !== null && { value: progress })} />
            {download && <small>{downloadText(download)}</small>}
          </>
        )}
        <Actions state={state} />
        {status === "ready" && (
          <small>
            {`Vemble closes, installs and opens again in a few seconds. Unsaved designs are asked about first${platform === "darwin" ? "; if you simply quit, the update installs then too" : ""}.`}
          </small>
        )}
      </div>
    </section>
  );
}

const downloadText = ({ bytes, full }: NonNullable<UpdateState["download"]>): string =>
  bytes < 0.9 * full
    ? `Smaller update: ${megabytes(bytes)} instead of ${megabytes(full)}`
    : `Downloading ${megabytes(bytes)}`;

function Actions({ state: { status, size, page } }: { readonly state: UpdateState }) {
  const host = desktop().updates;
  if (status === "ready") {
    return (
      <footer>
        <Button kind="primary" icon="sparkle" onClick={() => void host?.install()}>
          Restart to update
        </Button>
      </footer>
    );
  }
  if (status === "available") {
    return (
      <footer>
        <Button kind="primary" icon="download" onClick={() => void host?.download()}>
          {`Download ${megabytes(size)}`.trim()}
        </Button>
      </footer>
    );
  }
  if (status === "idle" || status === "current") {
    return (
      <footer>
        <Button kind="primary" onClick={() => void host?.check()}>
          Check for updates
        </Button>
      </footer>
    );
  }
  if (status !== "error") return null;
  return (
    <footer>
      <Button onClick={() => void host?.check()}>Try again</Button>
      {page && (
        <Button kind="quiet" onClick={() => void desktop().openExternal(page)}>
          Download from the website
        </Button>
      )}
    </footer>
  );
}
