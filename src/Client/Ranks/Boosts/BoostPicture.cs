using Pavuro.Client.Progression;

namespace Pavuro.Client.Ranks;

/// <summary>Shows which boost something is about.</summary>
public sealed class BoostPicture : Component
{
    public required Image Image { get; set; }

    public Dictionary<BoostType, Sprite?> Sprites { get; set; } = [];

    public void Show(BoostType type) => Image.Sprite = Sprites[type];
}

/// <summary>Makes a sign for any boost.</summary>
public sealed class BoostIconManager : Component
{
    /// <summary>The template names them.</summary>
    public Dictionary<BoostType, SceneObject> BoosterIconTemplates { get; set; } = [];

    /// <summary>Null for a boost that has none.</summary>
    public SceneObject? CreateBoosterIcon(BoostType type, SceneObject place)
    {
        if (BoosterIconTemplates.TryGetValue(type, out var template))
            return template.Copy(place);
        Log.Error($"BoostIconManager couldn't find icon for {type} boost");
        return null;
    }
}
