namespace Pavuro.Client.Themes;

/// <summary>Keeps distant objects at the same distance: follows the parent's position, but not its rotation or scale.</summary>
public sealed class Horizon : Component
{
    Transform? parent;
    Vector3 offset;

    protected override void OnCreate()
    {
        (parent, offset) = (Transform.Parent, Transform.LocalPosition);
        Object.SetParent(null);
    }

    protected override void LateUpdate()
    {
        if (parent is null)
            return;
        if (parent.Object.IsDestroyed)
            Object.Destroy();
        else
            Transform.Position = parent.Position + offset;
    }
}
