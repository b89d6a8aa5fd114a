/**
 * A package that clients can buy. A validity or number of 0 means that this kind isn't part of it.
 */
export interface CoachingPackage {
  readonly packagename: string;
  readonly packagedescription: string;
  readonly chatvalidity: number;
  readonly audiovalidity: number;
  readonly audiocalls: number;
  readonly videovalidity: number;
  readonly videocalls: number;
  readonly cost: number;
  /** The reduced price, which may be higher than the cost. */
  readonly discountedcost: number;
}

const none = {
  packagedescription: '',
  chatvalidity: 0,
  audiovalidity: 0,
  audiocalls: 0,
  videovalidity: 0,
  videocalls: 0,
};

/** All packages. They are fixed, since no service has any. */
export const packageList: readonly CoachingPackage[] = [
  {
    ...none,
    packagename: 'ONLY CHAT',
    packagedescription: 'This is chat only package',
    chatvalidity: 1,
    cost: 1000,
    discountedcost: 500,
  },
  {
    ...none,
    packagename: 'ONLY AUDIO',
    packagedescription: 'This is audio only package',
    audiovalidity: 60,
    cost: 50,
    discountedcost: 20,
  },
  {
    ...none,
    packagename: 'ONLY VIDEO',
    packagedescription: 'This is video only package',
    videocalls: 30,
    cost: 300,
    discountedcost: 100,
  },
  {
    ...none,
    packagename: 'Chat and Audio Package',
    chatvalidity: 4,
    audiovalidity: 4,
    audiocalls: 4,
    cost: 4,
    discountedcost: 40,
  },
  {
    ...none,
    packagename: 'Chat and Video Package',
    chatvalidity: 5,
    videovalidity: 5,
    videocalls: 5,
    cost: 5,
    discountedcost: 50,
  },
];
