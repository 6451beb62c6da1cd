using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Opening a world to everybody, and its picture.</summary>
public static class PublishingRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>
        /// Publishes the world, the first time with a picture that is taken and sent before. False when that can't be done now; the
        /// reason is for the player.
        /// </summary>
        public bool PublishPlanet(out string error)
        {
            error = GetObstacleToPublishing(requests) is { } obstacle ? obstacle : "";
            if (error.Length > 0)
                return false;
            if (requests.Game.IsPublished)
                requests.PublishPlanet(newImagePending: false);
            else
                UploadPicture(requests.Game, () => requests.PublishPlanet(newImagePending: true),
                    () => requests.Game.OnPublishedPlanet.All?.Invoke(TM._("Undefined fail!")));
            return true;
        }

        /// <param name="newImagePending">A new picture has been sent for it.</param>
        public bool PublishPlanet(bool newImagePending) => requests.SendOnce(new PublishPlanet(newImagePending));

        /// <summary>Gives the world a new picture. Only its owner can. False when it can't be done now.</summary>
        public bool UploadGameScreenShot()
        {
            if (requests.Game.LocalPlayer.PlanetOwnership != PlanetOwnershipType.Owner)
            {
                Log.Warning("No screen shot when not planet owner");
                return false;
            }
            if (GenerateTextureData.IsCreatingScreenShot)
            {
                Log.Warning("Texture is already being generated. Aborting UploadGameScreenShot");
                return false;
            }
            UploadPicture(requests.Game, () => requests.UploadScreenshot(ImageType.Planet),
                () => requests.Game.ScreenshotUploaded.All?.Invoke(false));
            return true;
        }

        /// <summary>Says what the last upload shows; true when it was sent.</summary>
        public bool UploadScreenshot(ImageType imageType) => requests.SendOnce(new UploadScreenshot(imageType));
    }

    static string? GetObstacleToPublishing(QBNetworkGame.OperationRequests requests)
    {
        if (QBGameControllerBase.JoinState != QBJoinState.Playing || QBGameControllerBase.GameMode != QBGameMode.Edit)
            return TM._("Error publishing game, try again in a few moments.");
        if (requests.IsOperationPending(QBOperationCodes.PublishPlanet))
        {
            Log.Warning("Publish planet operation is pending. Aborting publish");
            return TM._("You are already publishing planet, please wait.");
        }
        if (requests.Game.LocalPlayer.Level < requests.Game.PublishLevel)
            return TM.GetTextWithValues("You can not publish game before reaching level: {0}", requests.Game.PublishLevel);
        if (!requests.Game.IsPublished && GenerateTextureData.IsCreatingScreenShot)
        {
            Log.Warning("Texture is already being generated. Aborting publish");
            return TM._("You are already publishing planet, please wait.");
        }
        return null;
    }

    static void UploadPicture(QBNetworkGame game, Action onUploaded, Action onFailed) =>
        game.GeneratePlanetScreenShot(png => DataUploadManager.UploadData(png, onUploaded, onFailed));
}
