using Pavuro.Client.Editor;

namespace Pavuro.Client.Session;

public sealed partial class QBNetworkGame
{
    // Opening a world to everybody, and its picture.
    public sealed partial class OperationRequests
    {
        /// <summary>
        /// Publishes the world, the first time with a picture that is taken and sent before. False when that can't be done now; the
        /// reason is for the player.
        /// </summary>
        public bool PublishPlanet(out string error)
        {
            error = GetObstacleToPublishing() is { } obstacle ? obstacle : "";
            if (error.Length > 0)
                return false;
            if (networkGame.IsPublished)
                PublishPlanet(newImagePending: false);
            else
                UploadPicture(() => PublishPlanet(newImagePending: true));
            return true;
        }

        /// <param name="newImagePending">A new picture has been sent for it.</param>
        public bool PublishPlanet(bool newImagePending) => SendOnce(QBOperationCodes.PublishPlanet, new() { { Param.HasNewPicture, newImagePending } });

        /// <summary>Gives the world a new picture. Only its owner can.</summary>
        public void UploadGameScreenShot()
        {
            if (networkGame.LocalPlayer.PlanetOwnership != PlanetOwnershipType.Owner)
                Log.Warning("No screen shot when not planet owner");
            else if (GenerateTextureData.IsCreatingScreenShot)
                Log.Warning("Texture is already being generated. Aborting UploadGameScreenShot");
            else
                UploadPicture(() => UploadScreenshot(ImageType.Planet));
        }

        /// <summary>Says what the last upload shows; true when it was sent.</summary>
        public bool UploadScreenshot(ImageType imageType) => SendOnce(QBOperationCodes.UploadScreenshot, new() { { Param.ImageType, imageType } });

        string? GetObstacleToPublishing()
        {
            if (QBGameControllerBase.JoinState != QBJoinState.Playing || QBGameControllerBase.GameMode != QBGameMode.Edit)
                return TM._("Error publishing game, try again in a few moments.");
            if (IsOperationPending(QBOperationCodes.PublishPlanet))
            {
                Log.Warning("Publish planet operation is pending. Aborting publish");
                return TM._("You are already publishing planet, please wait.");
            }
            if (networkGame.LocalPlayer.Level < networkGame.PublishLevel)
                return TM._("You can not publish game before reaching level: ") + networkGame.PublishLevel;
            if (!networkGame.IsPublished && GenerateTextureData.IsCreatingScreenShot)
            {
                Log.Warning("Texture is already being generated. Aborting publish");
                return TM._("You are already publishing planet, please wait.");
            }
            return null;
        }

        void UploadPicture(Action onUploaded) => networkGame.GeneratePlanetScreenShot(png => DataUploadManager.UploadData(png, onUploaded));
    }
}
