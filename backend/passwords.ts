/*
 * Hashes passwords with scrypt and a random salt; isPassword derives the key again with the stored
 * salt and compares both in constant time.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

/**
 * Stored keys must have this length, since timingSafeEqual throws on unequal ones.
 */
const keyLength = 32;

/** Salt and key as hexadecimal text, joined by ":". */
export function hashPassword(password: string): string {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${scryptSync(password, salt, keyLength).toString('hex')}`;
}

export function isPassword(password: string, hash: string): boolean {
  const [salt = '', key = ''] = hash.split(':');
  return timingSafeEqual(scryptSync(password, salt, keyLength), Buffer.from(key, 'hex'));
}
