namespace Pavuro.Client.Themes;

/// <summary>Gives a sky to scenes in which there is no world that would name one.</summary>
public sealed class ThemeSpawner : Component
{
    protected override void Start()
    {
        // The game has its own.
        Get<ThemeRepository>()?.Initialize();
        ThemeRepository.BeginPreview(ThemeRepository.Instance!.Create("Animals", []));
    }
}
