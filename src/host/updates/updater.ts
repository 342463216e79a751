/*
 * Keeps a single UpdateState and leads it from idle through checking, available, downloading and
 * ready to installing, or to error. A check stores the manifest, download works from it and stores
 * the release's path, and install needs both. Every change goes through set, which also tells the
 * host. Timers, handlers and settings may call at any time, so check and download just answer the
 * present state while a release is being fetched, waits or is installed.
 */
import type { UpdateState } from "../../bridge/records.ts";
import { checksumOf, type DownloadPlace, downloadRelease } from "./download.ts";
import { fetchManifest, type UpdateManifest } from "./feed.ts";
import { handToPlatformUpdater, type PlatformUpdater, startInstaller } from "./installers.ts";
import { isNewer } from "./version-order.ts";

export interface UpdaterOptions extends DownloadPlace {
  readonly auto: boolean;
  readonly channel: "stable" | "beta";
  /** What macOS brings; without it nothing can be installed there. */
  readonly platformUpdater?: PlatformUpdater;
  changed(state: UpdateState): void;
  /** Asks about unsaved work, runs the action and closes the studio; when the action fails, it stays open. */
  closeThen(action: () => Promise<void>): void;
}

/**
 * Where something failed: it picks the sentence for the user and whether the version is remembered
 * as failed.
 */
type Phase = "check" | "download" | "install";

/** Milliseconds */
const firstCheck = 8_000;
/**
 * 21,600,000, which is six hours.
 */
const everySoOften = 6 * 3_600_000;
const progressPause = 200;

/** Looks for newer releases, downloads them and hands them to the system's installer. */
export function createUpdater(options: UpdaterOptions) {
  const { version, platform } = options;
  // Without a feed, a key or, on a Mac, the system's updater, the status stays "dev" and no check
  // ever runs.
  const isSupported =
    Boolean(options.base && options.key) &&
    (platform === "win32" || (platform === "darwin" && Boolean(options.platformUpdater)));
  let state: UpdateState = {
    status: isSupported ? "idle" : "dev",
    current: version,
    latest: null,
    notes: [],
    date: null,
    size: null,
    download: null,
    progress: null,
    error: null,
    checkedAt: null,
    auto: options.auto,
    channel: options.channel,
    page: "",
    platform,
  };
  let manifest: UpdateManifest | null = null;
  let release: string | null = null;
  // Set only while a check runs, so that callers can share it.
  let checking: Promise<UpdateState> | null = null;
  /** Its download isn't tried again unasked. */
  let failedVersion: string | null = null;

  function set(patch: Partial<UpdateState>): UpdateState {
    // A new object each time: states handed out earlier don't change afterwards.
    state = { ...state, ...patch };
    options.changed(state);
    return state;
  }

  function fail(error: unknown, phase: Phase): UpdateState {
    // A failed check says nothing against a version, so only downloads and installs mark one.
    if (phase !== "check") failedVersion = manifest?.version ?? null;
    const detail = (error instanceof Error && error.message) || "Something went wrong.";
    console.error(`[update] ${phase}: ${detail}`);
    const short = detail.slice(0, 140);
    const sentences = {
      check: "Couldn't reach the update server. Check your connection and try again.",
      download: `The update couldn't download (${short}). You can download it from the website instead.`,
      install: `The update couldn't be installed (${short}). You can download it from the website instead.`,
    };
    return set({ status: "error", progress: null, error: sentences[phase] });
  }

  // "ready" belongs here as well: a new check could replace the manifest whose checksum install
  // still needs.
  const isAtWork = () => ["downloading", "ready", "installing"].includes(state.status);

  async function look(manual: boolean): Promise<UpdateState> {
    set({ status: "checking", error: null });
    try {
      const stable = () => fetchManifest(options, "latest.json");
      // When the beta manifest can't be fetched or its signature is wrong, the stable one is used.
      manifest =
        state.channel === "beta" ? await fetchManifest(options, "beta.json").catch(stable) : await stable();
    } catch (error) {
      // Nobody asked, so nobody is told.
      return manual ? fail(error, "check") : set({ status: "idle", checkedAt: Date.now() });
    }
    const { file, notes, date, page } = manifest;
    // A newer version without a file for this computer counts as "current", so nothing is offered
    // that can't be downloaded.
    const isOffered = file !== null && isNewer(manifest.version, version);
    set({
      ...{ notes, date, checkedAt: Date.now(), latest: manifest.version, size: file?.size ?? null },
      page: page ?? state.page,
      status: isOffered ? "available" : "current",
    });
    // After 2.0.0 failed, the timed checks leave it alone, but a manual check or a 2.0.1 starts a
    // download. It sets its status before its first await, so the state returned below already
    // says "downloading".
    if (isOffered && state.auto && (manual || failedVersion !== manifest.version)) void download();
    return state;
  }

  async function check({ manual = false } = {}): Promise<UpdateState> {
    if (!isSupported || isAtWork()) return state;
    // Whoever comes during a check gets the same promise, and the manual of the first caller
    // holds.
    checking ??= look(manual).finally(() => {
      checking = null;
    });
    return checking;
  }

  async function download(): Promise<UpdateState> {
    // Held on to, so that the whole download works with one manifest.
    const wanted = manifest;
    if (!wanted?.file || isAtWork()) return state;
    set({ status: "downloading", progress: 0, error: null, download: null });
    let received = 0;
    let told = 0;
    try {
      release = await downloadRelease(options, wanted, {
        expects: (bytes, full) => set({ download: { bytes, full } }),
        received(bytes) {
          received += bytes;
          // Pieces come far more often than anyone can see, so the state changes at most every 200
          // ms here.
          if (performance.now() - told < progressPause) return;
          told = performance.now();
          // The bytes announced by expects, else the size of the file, else 1, so nothing is
          // divided by zero.
          const total = state.download?.bytes || wanted.file!.size || 1;
          // 45 of 60 MB give 0.75. It stops at 0.99 because the checksum is still to come; 1
          // arrives with "ready".
          set({ progress: Math.min(0.99, received / total) });
        },
        restart() {
          // The bytes of the abandoned attempt would otherwise count towards the whole download.
          received = 0;
        },
      });
      // On a Mac "ready" has to wait until the system's updater has taken the release, as
      // quitAndInstall relies on it.
      if (options.platformUpdater && platform === "darwin")
        await handToPlatformUpdater(options.platformUpdater, release, wanted);
      return set({ status: "ready", progress: 1 });
    } catch (error) {
      return fail(error, "download");
    }
  }

  function install(): UpdateState {
    if (state.status === "ready") {
      options.closeThen(async () => {
        set({ status: "installing" });
        try {
          // It has lain on the disk since it was checked.
          if ((await checksumOf(release!)) !== manifest!.file!.sha256)
            throw new Error("the downloaded update has been changed since, so it was not run");
          if (platform === "darwin") options.platformUpdater!.quitAndInstall();
          else await startInstaller(release!);
        } catch (error) {
          fail(error, "install");
          // fail only sets the state; the rejection is what tells closeThen to keep the studio
          // open.
          throw error;
        }
      });
    }
    return state;
  }

  return {
    handlers: {
      state() {
        // Asked whenever the window comes to the front: the timer sleeps with the computer.
        if (state.checkedAt !== null && Date.now() - state.checkedAt > everySoOften) void check();
        return state;
      },
      check: () => check({ manual: true }),
      download,
      install,
    },
    check,
    start(): void {
      if (!isSupported) return;
      // Unreferenced, so neither timer alone keeps the process running.
      setTimeout(() => void check(), firstCheck).unref();
      setInterval(() => void check(), everySoOften).unref();
    },
    setAuto(auto: boolean): void {
      if (auto === state.auto) return;
      set({ auto });
      // An offer that already waits is fetched at once instead of at the next check.
      if (auto && state.status === "available") void download();
    },
    setChannel(channel: "stable" | "beta"): void {
      if (channel === state.channel) return;
      set({ channel });
      // In the other states only the channel is stored, and the next check goes by it.
      if (["idle", "current", "available", "error"].includes(state.status)) void check({ manual: true });
    },
  };
}
