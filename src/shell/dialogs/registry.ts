import { type LaterPart, later } from "../later.tsx";
import type { ShellDialogProps } from "../shell.ts";

const dialog = later<ShellDialogProps>;

/** By the id that `openShellDialog` names. */
export const shellDialogs: Readonly<Record<string, LaterPart<ShellDialogProps>>> = {
  new: dialog(async () => (await import("../new-designs/create-new-dialog.tsx")).CreateNewDialog),
  print: dialog(async () => (await import("../new-designs/print-set-up.tsx")).PrintSetUp),
  darkroom: dialog(async () => (await import("./darkroom.tsx")).DarkroomDialog),
  about: dialog(async () => (await import("./about.tsx")).About),
  palette: dialog(async () => (await import("./palette.tsx")).HomePalette),
  report: dialog(async () => (await import("./report.tsx")).Report),
  restore: dialog(async () => (await import("./welcome-back.tsx")).WelcomeBack),
  "whats-new": dialog(async () => (await import("../updates/whats-new.tsx")).WhatsNew),
  settings: dialog(async () => (await import("../settings/settings-window.tsx")).SettingsWindow),
};
