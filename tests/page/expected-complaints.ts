/** The page of the tests has no focus, so the system's clipboard refuses. */
export const expectedComplaints = [/^The clipboard wasn't written/];

/** For a test file that brings such warnings or errors about */
export const expectComplaints = (pattern: RegExp): void => void expectedComplaints.push(pattern);
