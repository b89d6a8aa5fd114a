import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AnnualDeclaration } from '#protocol/home/paths';
import {
  missingValues,
  type MissingValue,
  plainName,
  type UserValues,
} from '#protocol/sign-in/mandatory-data';
import { queryText } from '#protocol/query-text';

/** The user whose mandatory data is asked for. */
@Service()
export class HoldDataModel {
  DomainID = 0;
  UserID = 0;
}

export interface MasterChoice {
  readonly Id: number;
  readonly PerentID: number;
  readonly Name: string;
}

/** The data that each user must have given before he can go on, as the tenant has set it. */
@Service()
export class MandatoryMasterDataService extends BaseService {
  private readonly _holdDataModel = inject(HoldDataModel);

  /** The fields that were missing at the last check. */
  labelMasterData: readonly MissingValue[] = [];

  /** The mandatory master fields of this user, with their values. */
  getMandatoryMasterAndMasterData(): Observable<unknown> {
    const { DomainID, UserID } = this._holdDataModel;
    const path = AnnualDeclaration.getMandatoryMasterAndMasterData;
    return this.api.get(queryText(path, { DomainID, UserID }));
  }

  getMasterData(
    MasterName: string,
  ): Observable<readonly { readonly MasterData: readonly MasterChoice[] }[] | null> {
    const query = { DomainID: this._holdDataModel.DomainID, MasterName, PerentID: -1 };
    return this.api.get(queryText(AnnualDeclaration.getMasterData, query));
  }

  postMasterData(record: UserValues): Observable<{ readonly message: string } | null> {
    return this.api.post(AnnualDeclaration.postMasterData, record);
  }

  /** The number of mandatory fields that the user hasn't filled in. */
  checkMandatoryLength(user: UserValues): Promise<number> {
    const names = this._baseServiceHelper._appSessionObject.settingValues(
      'chkUserMastersOnRegistration',
    );
    this.labelMasterData = missingValues(names, this.replaceArrayObjectKey(user));
    return Promise.resolve(this.labelMasterData.length);
  }

  /** The values by their names in lower case and without blanks. */
  replaceArrayObjectKey(values: UserValues): UserValues {
    return Object.fromEntries(
      Object.entries(values).map(([name, value]) => [plainName(name), value]),
    );
  }
}
