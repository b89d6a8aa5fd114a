import { HttpBackend, HttpResponse, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';
import { ApiService } from '#core/api.service';
import { competenciesByType } from './competencies-by-type';

const competencyType = [{ competencyTypeCode: 'T-1', competencyTypeName: 'On the quay' }];

it.each([
  ['nothing', null, { competency: [], competencyType: [] }],
  ['types only', { competencyType, competency: null }, { competency: [], competencyType }],
])('has both lists where the server tells %s', async (_, body, lists) => {
  const handle = () => of(new HttpResponse({ body }));
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), { provide: HttpBackend, useValue: { handle } }],
  });
  const told = competenciesByType(TestBed.inject(ApiService), 20184);
  expect(await firstValueFrom(told)).toEqual(lists);
});
