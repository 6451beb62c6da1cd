namespace Pavuro.Client.Themes;

/// <summary>What lies too far away to come nearer: it goes along with its parent, but neither turns nor grows with it.</summary>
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
        if (parent.Object.IsGone)
            Object.Destroy();
        else
            Transform.Position = parent.Position + offset;
    }
}
