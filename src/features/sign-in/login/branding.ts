import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { EncryptedStorage } from '#core/encrypted-storage';
import { FileManagerService } from '#core/file-manager.service';
import { MultiTenancy } from '#core/multi-tenancy';

/**
 * The package with the tenant's styles can't be unpacked, so the tenant isn't prepared for the app.
 */
export class NotBranded extends Error {}

/** The logos and stylesheets of a tenant that are stored on the phone. */
@Service()
export class Branding {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly files = inject(FileManagerService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly storage = inject(EncryptedStorage);

  /** Stores copies of the two logos, and remembers the address of the app's folder. */
  async keepLogos(): Promise<void> {
    const folder = 'assets';
    const address = await this.files.files.address(this.files.folderDirectory + folder);
    this.commonService.offlinestoragepath = address.slice(0, -folder.length);
    this.storage.set('dynamicCSSFolderPath', this.commonService.offlinestoragepath);
    const logos = this.appSessionObject.readSettings('brProjectLogo', 'brTopLeftLogo');
    for (const logo of new Set(Object.values(logos))) {
      if (logo) await this.files.offlineImagesStore(logo, 'commonImages');
    }
  }

  /** Downloads the stylesheets of the present tenant: a zip file at this address. */
  async download(address: string): Promise<void> {
    const { domainID } = this.multiTenancy;
    const folder = `assets/${domainID}`;
    const archive = `${domainID}.zip`;
    await this.files.createDir(folder);
    const url = encodeURI(address.includes('.zip') ? address : `${address}.zip`);
    const path = await this.files.download(url, `${folder}/${archive}`);
    const target = this.files.folderDirectory + folder;
    await this.files.files.unzip(path, target).catch((cause: unknown) => {
      throw new NotBranded(`No look for the app in ${url}`, { cause });
    });
    await this.files.removeFile(target, archive);
    this.multiTenancy.isDomainCssLoaded = false;
    this.multiTenancy.renderdomainTheme();
  }
}
