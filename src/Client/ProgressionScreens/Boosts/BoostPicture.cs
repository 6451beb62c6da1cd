using Pavuro.Client.Progression;

namespace Pavuro.Client.ProgressionScreens;

/// <summary>Shows the icon of a boost.</summary>
public sealed class BoostPicture : Component
{
    public required Image Image { get; set; }

    public Dictionary<BoostType, Sprite?> Sprites { get; set; } = [];

    public void Show(BoostType type) => Image.Sprite = Sprites[type];
}

/// <summary>Creates icons for boosts.</summary>
public sealed class BoostIconManager : Component
{
    /// <summary>Set by the template.</summary>
    public Dictionary<BoostType, SceneObject> BoosterIconTemplates { get; set; } = [];

    /// <summary>Returns null if there is no icon for the boost.</summary>
    public SceneObject? CreateBoosterIcon(BoostType type, SceneObject place)
    {
        if (BoosterIconTemplates.TryGetValue(type, out var template))
            return template.Copy(place);
        Log.Error($"BoostIconManager couldn't find icon for {type} boost");
        return null;
    }
}
