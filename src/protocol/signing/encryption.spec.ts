import { execFileSync } from 'node:child_process';
import {
  decryptText,
  decryptWithKey,
  decryptWithPassPhrase,
  encryptText,
  encryptWithKey,
  encryptWithPassPhrase,
} from '#protocol/signing/encryption';

const text = 'Zoë’s pass&word + “ünï” 漢字';

function openssl(input: string, ...options: string[]): string {
  return execFileSync('openssl', ['enc', '-a', '-A', ...options], { input, encoding: 'utf8' });
}

describe('encryption', () => {
  it('speaks openssl’s salted format in both directions', () => {
    const format = ['-aes-256-cbc', '-md', 'md5', '-pass', 'pass:secret'];
    expect(openssl(encryptWithPassPhrase(text, 'secret'), '-d', ...format)).toBe(text);
    expect(decryptWithPassPhrase(openssl(text, ...format), 'secret')).toBe(text);
  });

  it('uses a key of 16 letters as the IV too', () => {
    const key = '0123456789abcdef';
    const hex = Buffer.from(key).toString('hex');
    const encrypted = encryptWithKey(text, key);
    expect(encrypted).toBe(openssl(text, '-aes-128-cbc', '-K', hex, '-iv', hex));
    expect(decryptWithKey(encrypted, key)).toBe(text);
  });

  it('writes stored texts that need no escaping, each time anew', () => {
    const stored = [encryptText(text), encryptText(text)];
    expect(stored[0]).not.toBe(stored[1]);
    for (const one of stored) {
      expect(one).toMatch(/^[A-Za-z0-9=]+$/);
      expect(decryptText(encodeURIComponent(one))).toBe(text);
    }
  });

  it('refuses every foreign text instead of returning nonsense', () => {
    for (let n = 0; n < 600; n++) {
      const foreign = encryptWithPassPhrase(text, `other ${n}`);
      expect(() => decryptWithPassPhrase(foreign, 'secret')).toThrow();
    }
  });
});
