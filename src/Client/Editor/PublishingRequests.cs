using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Requests for publishing a world and uploading its image.</summary>
public static class PublishingRequests
{
    extension(QBNetworkGame.OperationRequests requests)
    {
        /// <summary>
        /// Publishes the world. The first time, a screenshot is taken and uploaded first. Returns false if the world can't be published
        /// now, with the reason for the player.
        /// </summary>
        public bool PublishPlanet(out string error)
        {
            error = GetObstacleToPublishing(requests) is { } obstacle ? obstacle : "";
            if (error.Length > 0)
                return false;
            EditorModule.SendOpenDialogs();
            if (requests.Game.IsPublished)
                requests.PublishPlanet(newImagePending: false);
            else
                UploadPicture(requests.Game, () => requests.PublishPlanet(newImagePending: true),
                    () => requests.Game.OnPublishedPlanet.All?.Invoke(TM._("Undefined fail!")));
            return true;
        }

        /// <param name="newImagePending">Whether a new image was uploaded.</param>
        public bool PublishPlanet(bool newImagePending) => requests.SendOnce(new PublishPlanet(newImagePending));

        /// <summary>Uploads a new image of the world. Only the owner can do this. Returns false if it isn't possible now.</summary>
        /// <param name="onUploaded">Called at the end, with whether the upload was successful.</param>
        public bool UploadGameScreenShot(Action<bool>? onUploaded = null)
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
            UploadPicture(requests.Game, () => requests.UploadScreenshot(ImageType.Planet, onUploaded), () => onUploaded?.Invoke(false));
            return true;
        }

        /// <summary>Tells the server what the last upload shows.</summary>
        /// <param name="onUploaded">Called with whether the server has accepted it.</param>
        public void UploadScreenshot(ImageType imageType, Action<bool>? onUploaded)
        {
            if (!requests.SendOnce(new UploadScreenshot(imageType), answer => onUploaded?.Invoke(answer.IsDone)))
                onUploaded?.Invoke(false);
        }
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
        // The builder may have stopped waiting for the first attempt.
        if (!requests.Game.IsPublished && (GenerateTextureData.IsCreatingScreenShot || DataUploadManager.IsUploading))
        {
            Log.Warning("Texture is already being generated. Aborting publish");
            return TM._("You are already publishing planet, please wait.");
        }
        return null;
    }

    static void UploadPicture(QBNetworkGame game, Action onUploaded, Action onFailed) =>
        game.GeneratePlanetScreenShot(png => DataUploadManager.UploadData(png, onUploaded, onFailed));
}
