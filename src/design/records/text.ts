/** Text in one style; an absent field means that the layer's own value applies. Offsets count UTF-16 units. */
export interface TextRun extends TextRunStyle {
  readonly text: string;
}

export interface TextRunStyle {
  readonly fontFamily?: string;
  readonly fontWeight?: number;
  readonly fontStyle?: string;
  readonly fontSize?: number;
  readonly color?: string;
  readonly underline?: boolean;
  readonly strike?: boolean;
  readonly letterSpacing?: number;
  readonly shift?: "super" | "sub";
  readonly highlight?: string;
  readonly caps?: "small" | "all-small";
}

export interface DropCap {
  readonly lines: number;
  readonly fontFamily?: string;
  readonly fontWeight?: number;
  readonly color?: string;
  /** artboard pixels */
  readonly gap?: number;
}

export interface TextStroke {
  readonly color: string;
  readonly width: number;
}

export interface TextPathSettings {
  readonly mode: "arc" | "circle" | "wave";
  /** -100..100 */
  readonly amount: number;
}

export interface Typography {
  readonly kerning?: boolean;
  readonly ligatures?: boolean;
  readonly smartQuotes?: boolean;
  readonly fractions?: boolean;
  /** As in style sheets; runs have shorter names for the same */
  readonly caps?: "small-caps" | "all-small-caps" | "titling-caps";
}

export interface BoundText {
  readonly bookID: string;
  readonly field: string;
  /** year-month-day, in place of the book's release date */
  readonly date?: string;
}

export interface BookData {
  readonly id?: string;
  readonly title?: string;
  readonly author?: string;
  readonly series?: string;
  readonly genre?: string;
  readonly pages?: number;
  readonly rating?: number;
  readonly quote?: string;
  readonly release?: string;
  readonly cover?: string;
}

export interface TextStyle {
  readonly id: string;
  readonly name: string;
  readonly fontFamily?: string;
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly fontStyle?: string;
  readonly lineHeight?: number;
  readonly letterSpacing?: number;
  readonly color?: string;
  readonly textTransform?: string;
}
