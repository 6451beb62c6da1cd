namespace Pavuro.Client.Progression;

/// <summary>Shows the badge of one level at a time: as soon as levels are known, and always the one that was asked for last.</summary>
/// <param name="show">Gets the picture.</param>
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

    /// <summary>Nothing comes any more.</summary>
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
