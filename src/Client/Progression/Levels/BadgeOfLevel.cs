namespace Pavuro.Client.Progression;

/// <summary>
/// Shows the badge of a level as soon as the levels are loaded. If the level changes meanwhile, only the latest badge is shown.
/// </summary>
/// <param name="show">Receives the texture.</param>
public sealed class BadgeOfLevel(Action<Texture> show) : IDisposable
{
    int wanted = -1;

    public void Set(int level)
    {
        if (level == wanted)
            return;
        Dispose();
        wanted = level;
        LevelingManager.WhenReady(Ask);
    }

    /// <summary>Cancels the current request.</summary>
    public void Dispose()
    {
        wanted = -1;
        LevelingManager.OnLevelingInitialized -= Ask;
    }

    void Ask()
    {
        int level = wanted;
        BadgeManager.GetBadgeTexture(level, request =>
        {
            if (level == wanted && request.Texture is { } texture)
                show(texture);
        });
    }
}
