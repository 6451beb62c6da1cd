using Pavuro.Client.Session;

namespace Pavuro.Client.Editor;

/// <summary>Screenshots of the world, and the results of publishing.</summary>
public static class EditorAccess
{
    sealed class PerSession
    {
        public Listeners<Action<string>> OnPublishedPlanet;
    }

    extension(QBNetworkGame game)
    {
        /// <summary>Takes a screenshot of the world. The PNG file is returned some frames later.</summary>
        public void GeneratePlanetScreenShot(Action<byte[]> callback) =>
            SceneObject.Create("GenerateTexture").Add<GenerateTextureData>().GenerateTextureDataCameraView(callback);

        /// <summary>Receives a message for the player.</summary>
        public ref Listeners<Action<string>> OnPublishedPlanet => ref game.Get<PerSession>().OnPublishedPlanet;
    }
}
