/** What one issue says, and which drawn samples stand in its picture boxes. */
export interface IssueWords {
  readonly cover: {
    readonly kicker: string;
    readonly line: string;
    readonly dek: string;
    readonly picture: string;
  };
  readonly contents: {
    readonly title: string;
    /** The letter, the feature, the interview, the photo essay and the reviews: title and one line about it */
    readonly entries: readonly (readonly [title: string, dek: string])[];
    readonly picture: string;
  };
  readonly letter: {
    readonly headline: string;
    readonly text: string;
    readonly signature: string;
    readonly picture: string;
  };
  readonly feature: {
    readonly headline: string;
    readonly standfirst: string;
    readonly byline: string;
    readonly text: string;
    readonly quote: string;
    readonly more: string;
    readonly picture: string;
  };
  readonly interview: {
    readonly name: string;
    readonly intro: string;
    readonly talk: readonly (readonly [question: string, answer: string])[];
    readonly picture: string;
  };
  readonly essay: {
    readonly title: string;
    readonly captions: string;
    readonly pictures: readonly string[];
  };
  readonly reviews: readonly {
    readonly title: string;
    readonly author: string;
    readonly text: string;
    readonly picture: string;
  }[];
  readonly next: { readonly heading: string; readonly teaser: string; readonly address: string };
}
