namespace Pavuro.Client.Themes;

/// <summary>Provides a sky for scenes without a world.</summary>
public sealed class ThemeSpawner : Component
{
    protected override void Start()
    {
        // In the game, the repository is initialized elsewhere.
        Get<ThemeRepository>()?.Initialize();
        ThemeRepository.BeginPreview(ThemeRepository.Instance!.Create("Animals", []));
    }
}
