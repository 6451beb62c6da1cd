using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Events for the results of publishing and of uploading screenshots.</summary>
public static class EditorAccess
{
    sealed class PerSession
    {
        public Listeners<Action<string>> OnPublishedPlanet;
        public Listeners<Action<bool>> ScreenshotUploaded;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>Takes a screenshot of the world. The PNG file is returned some frames later.</summary>
        public void GeneratePlanetScreenShot(Action<byte[]> callback) =>
            SceneObject.Create("GenerateTexture").Add<GenerateTextureData>().GenerateTextureDataCameraView(callback);

        /// <summary>Receives a message for the player.</summary>
        public ref Listeners<Action<string>> OnPublishedPlanet => ref game.Get<PerSession>().OnPublishedPlanet;

        /// <summary>Whether the upload was successful.</summary>
        public ref Listeners<Action<bool>> ScreenshotUploaded => ref game.Get<PerSession>().ScreenshotUploaded;
    }
}
