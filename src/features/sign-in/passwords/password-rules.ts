/**
 * Why the password page was opened, according to its address. The longer path is checked first,
 * since it contains the shorter one.
 */
export function passwordMode(address: string): 'own' | 'forced' | 'welcome' | 'forgotten' {
  if (address.includes('/passwordmanagement/changepassword')) return 'own';
  if (address.includes('/changepassword')) return 'forced';
  return address.includes('/setnewpassword/') ? 'welcome' : 'forgotten';
}

/** The pattern for user names. If only e-mail addresses are allowed, it is one for those. */
export function namePattern(kinds: readonly string[]): RegExp {
  const isMail = kinds.length === 1 && kinds[0]?.toUpperCase().startsWith('E');
  return isMail
    ? /^[a-zA-Z0-9.!#$%&’'*+/=?^_{|}~-]+@[a-zA-Z0-9-]+(?:[^a-zA-Z0-9\r\n\u2028\u2029-][a-zA-Z0-9-]+)*$/
    : /^.*/;
}

/** The tenant's pattern for passwords. If it can't be read, any password is allowed. */
export function passwordRule(text: string): RegExp {
  try {
    return new RegExp(text);
  } catch (error) {
    console.error(error);
    return /^/;
  }
}

/**
 * The tenant's rules for passwords, as keys of texts. "NA" among them means that there are none.
 */
export function policyTexts(values: readonly string[]): readonly string[] {
  return values.includes('NA') ? [] : values.filter(Boolean);
}

/** The e-mail addresses that can be registered. Their endings have two or three letters. */
export const registeredMail = /^\w+(?:[.-]\w+)*@\w+(?:[.-]\w+)*(?:\.\w{2,3})+$/;

/** Refuses addresses with a longer ending, such as ".info". */
export const shortEnding = /^(?!\S+@\S+\.\w{4,}$)/;

/** Refuses addresses with a plus sign, which can't be registered. */
export const withoutPlus = /^[^+]*$/;

/** The e-mail addresses of the portal's users. Some were registered elsewhere, by other rules. */
export const mailAddress = new RegExp(
  `${registeredMail.source}|^[a-zA-Z0-9.-]+@[a-zA-Z0-9-]+(?:\\.[a-zA-Z0-9-]+)*$`,
);
