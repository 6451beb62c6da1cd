using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Who wants to know what became of publishing and of the world's picture.</summary>
public static class EditorAccess
{
    sealed class Kept
    {
        public Listeners<Action<string>> OnPublishedPlanet;
        public Listeners<Action<bool>> ScreenshotUploaded;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>Takes a picture of the world as the player sees it; the PNG file comes some frames later.</summary>
        public void GeneratePlanetScreenShot(Action<byte[]> callback) =>
            SceneObject.Create("GenerateTexture").Add<GenerateTextureData>().GenerateTextureDataCameraView(callback);

        /// <summary>How publishing went, in words for the player.</summary>
        public ref Listeners<Action<string>> OnPublishedPlanet => ref game.Get<Kept>().OnPublishedPlanet;

        /// <summary>Whether it was done.</summary>
        public ref Listeners<Action<bool>> ScreenshotUploaded => ref game.Get<Kept>().ScreenshotUploaded;
    }
}
