/** How projects come and go, and the way to the studio. Start page and menus lead through the same doors. */
export interface ProjectDoors {
  /** With an open project to the start page, from there to an empty project. */
  startNew(): Promise<void>;
  /** Without a path it asks for a file. */
  open(path?: string): Promise<void>;
  /** False when nothing was saved: the user cancelled, or was told why. `asNew` asks for another file. */
  save(asNew?: boolean): Promise<boolean>;
  /** Back to the start page */
  close(): Promise<void>;
  /** To the form for what went wrong, or is missed */
  report(): void;
}
