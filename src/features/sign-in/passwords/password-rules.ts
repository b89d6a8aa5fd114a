/** Why somebody is on the password page, as its address says; longer ones contain shorter ones. */
export function passwordMode(address: string): 'own' | 'forced' | 'welcome' | 'forgotten' {
  if (address.includes('/passwordmanagement/changepassword')) return 'own';
  if (address.includes('/changepassword')) return 'forced';
  return address.includes('/setnewpassword/') ? 'welcome' : 'forgotten';
}

/** The rule for names, from the kinds of name that the tenant lets sign in. */
export function namePattern(kinds: readonly string[]): RegExp {
  const isMail = kinds.length === 1 && kinds[0]?.toUpperCase().startsWith('E');
  return isMail
    ? /^[a-zA-Z0-9.!#$%&’'*+/=?^_{|}~-]+@[a-zA-Z0-9-]+(?:[^a-zA-Z0-9\r\n\u2028\u2029-][a-zA-Z0-9-]+)*$/
    : /^.*/;
}

/** A tenant's rule that is no expression is no rule. */
export function passwordRule(text: string): RegExp {
  try {
    return new RegExp(text);
  } catch (error) {
    console.error(error);
    return /^/;
  }
}

/** What the tenant asks of a password, as texts to translate; "NA" anywhere means nothing. */
export function policyTexts(values: readonly string[]): readonly string[] {
  return values.includes('NA') ? [] : values.filter(Boolean);
}

/** Addresses that one can register with; their last words have two or three letters. */
export const registeredMail = /^\w+(?:[.-]\w+)*@\w+(?:[.-]\w+)*(?:\.\w{2,3})+$/;

/** All but addresses that end in a longer word, such as ".info". */
export const shortEnding = /^(?!\S+@\S+\.\w{4,}$)/;

/** All but addresses with a sign that many have, yet nobody can register with. */
export const withoutPlus = /^[^+]*$/;

/** What the portal knows people by: those addresses, and some that were registered elsewhere. */
export const mailAddress = new RegExp(
  `${registeredMail.source}|^[a-zA-Z0-9.-]+@[a-zA-Z0-9-]+(?:\\.[a-zA-Z0-9-]+)*$`,
);
