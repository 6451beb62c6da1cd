namespace Pavuro.Engine;

/// <summary>The ears. The one enabled last hears; without any, everything is heard from the world's origin.</summary>
public sealed class AudioListener : Component
{
    static readonly List<AudioListener> all = [];

    internal static AudioListener? Current => all.Count > 0 ? all[^1] : null;

    protected internal override void OnEnable() => all.Add(this);

    protected internal override void OnDisable() => all.Remove(this);
}
