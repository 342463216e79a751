/** What is drawn and what goes to the host: the commands worked out for the present moment. */
export type MenuItem =
  | "divider"
  | {
      readonly label: string;
      readonly shortcut?: string;
      action?(): void;
      readonly items?: readonly MenuItem[];
      readonly disabled?: boolean;
      /** Only check items have it */
      readonly checked?: boolean;
      readonly danger?: boolean;
    };

export interface Menu {
  readonly label: string;
  readonly items: readonly MenuItem[];
}

export interface PaletteCommand {
  /** Also the key of the recent list */
  readonly id: string;
  readonly label: string;
  readonly group: string;
  readonly shortcut?: string;
  readonly icon?: string;
  /** Searched, never shown */
  readonly keywords?: string;
  readonly disabled?: boolean;
  /** What must be there first, while it is disabled */
  readonly needs?: string | undefined;
  run(): void;
}
