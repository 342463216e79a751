/** Said by a field whose value is only the first one's */
export const mixedTitle = (label: string): string => `${label} differs in the selection`;
