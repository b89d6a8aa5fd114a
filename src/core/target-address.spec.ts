/*
 * Runs targetAddress over a table in which each row gives the segments, the standpoint they are
 * opened from and the exact list expected back.
 */
import { type Segment, targetAddress } from './target-address';

const learner = { model: 'b2b', path: '/b2b/index', isFramed: false };
/**
 * The frame decides before the path is read, so neither the model nor menu entry 12 gets into the
 * result.
 */
const framed = { model: 'b2b', path: '/admin/subpagelist/12/users/list', isFramed: true };
// An encrypted id may hold any word by chance.
const id = 'VTJGc2RHVmtYMb2cssologinA3';

// The id contains "sso" and "login", but its capitals keep it from counting as a word, so it
// neither makes an address stand alone nor gets dropped as a repeat.
it.each<[string, Segment[], typeof learner, Segment[]]>([
  ['splits the first segment', ['/elearn/courses'], learner, ['b2b', 'elearn', 'courses']],
  ['splits no other', ['global', 'a/b'], learner, ['b2b', 'global', 'a/b']],
  ['leaves a sign-in word alone', ['/login'], learner, ['login']],
  ['finds such words inside others', ['initiatesso', 'x'], learner, ['initiatesso', 'x']],
  ['but never in ids', ['elearn', id], learner, ['b2b', 'elearn', id]],
  ['drops a repeated word', ['elearn', 'x', 'elearn'], learner, ['b2b', 'elearn', 'x']],
  ['but no equal ids', ['assess', id, id], learner, ['b2b', 'assess', id, id]],
  ['nor equal numbers', ['actionplan', 4, 4, '4'], learner, ['b2b', 'actionplan', 4, 4, '4']],
  ['takes another model for whole', ['b2c', 'index'], learner, ['b2c', 'index']],
  ['adds nothing inside the older page', ['users/list'], framed, ['users', 'list']],
  [
    'except for a signed-in user who changes his password',
    ['passwordmanagement', 'changepassword'],
    { ...framed, path: '/b2b/index' },
    ['b2b', 'passwordmanagement', 'changepassword'],
  ],
])('%s', (_, words, from, address) => {
  expect(targetAddress(words, from)).toEqual(address);
});
