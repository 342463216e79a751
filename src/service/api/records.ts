import type { LicenceCode } from "../../design/records/index.ts";

/** How many things somebody has shared in the Commons, and may share */
export interface SharingAllowance {
  readonly published: number;
  readonly limit: number;
}

export interface ProfileAnswer {
  readonly profile?: { readonly handle?: string; readonly displayName?: string };
  readonly commons?: SharingAllowance;
}

/** A stock photo; its pictures lie on the service. */
export interface PexelsPhoto {
  readonly id: number | string;
  /** "photo" for photos */
  readonly type: string;
  readonly alt: string;
  readonly photographer: string;
  readonly photographerURL?: string;
  /** For the grid */
  readonly previewURL: string;
  /** What is placed */
  readonly workingURL: string;
  /** The photo's page at its provider */
  readonly sourceURL?: string;
  /** Pixels */
  readonly width: number;
  readonly height: number;
}

export interface PexelsPage {
  readonly assets: readonly PexelsPhoto[];
  readonly hasMore: boolean;
}

export type CommonsKind = "asset" | "brush" | "template";

/** Something that somebody has shared */
export interface CommonsItem {
  readonly id: string;
  readonly kind: CommonsKind;
  readonly title: string;
  readonly description: string;
  readonly tags: readonly string[];
  readonly licence: LicenceCode;
  readonly creator: { readonly displayName: string; readonly handle: string };
  /** The signed-in user shared it. */
  readonly mine: boolean;
  /** "live" when everybody sees it */
  readonly status: string;
  /** Waits for a moderator */
  readonly held: boolean;
  readonly uses: number;
  /** Pixels of the shared picture, or of the template's first page */
  readonly width: number;
  readonly height: number;
  readonly mime: string;
}

export interface CommonsPage {
  readonly items: readonly CommonsItem[];
  /** Of the next page; absent at the end */
  readonly cursor?: string | null;
  readonly quota?: SharingAllowance;
  /** The signed-in user moderates the Commons. */
  readonly admin?: boolean;
}

export interface CommonsQuery {
  readonly held?: boolean;
  readonly q?: string;
  readonly kind?: CommonsKind;
  readonly licence?: LicenceCode;
  readonly creator?: string;
  readonly mine?: boolean;
  readonly cursor?: string;
  readonly signal?: AbortSignal;
}

export interface CommonsPublish {
  readonly kind: CommonsKind;
  readonly title: string;
  readonly description: string;
  readonly tags: readonly string[];
  readonly licence: LicenceCode;
  readonly fileDataURL: string;
  readonly previewDataURL: string;
  readonly width: number;
  readonly height: number;
  /** The user has confirmed that she may share it. */
  readonly attest: true;
}

/** A book of the user's own shelves */
export interface ShelfBook {
  readonly id: string;
  readonly title: string;
  readonly author: string;
  readonly coverURL?: string;
  readonly rating?: number;
  readonly pages?: number;
  readonly genre?: string;
  readonly series?: string;
  readonly favoriteQuote?: string;
}

export interface PostDraft {
  readonly caption: string;
  readonly postType: string;
  readonly format: "post" | "kivo";
  readonly tags: readonly string[];
  /** The same for every try of one post, which then is made once */
  readonly idempotencyKey: string;
}
