namespace Pavuro.Client.Cameras;

/// <summary>The avatar's held item, as seen by the first-person camera.</summary>
public interface IFirstPersonItem
{
    Transform Transform { get; }

    /// <summary>The far end of the item.</summary>
    Transform? MuzzlePoint { get; }

    /// <summary>Where hands hold the item, the right hand first.</summary>
    Transform[] Grips { get; }

    /// <summary>The item's pose in first-person view; null for items without one.</summary>
    Transform? FirstPersonTransform { get; }

    bool FirstPersonCapable { get; }

    /// <summary>
    /// Whether the item hits targets directly in front of its owner. The camera then looks past the owner's head, which would hide them.
    /// </summary>
    bool IsForNear => false;

    /// <summary>Whether the item has a first-person pose and isn't put away.</summary>
    bool IsInFirstPersonMode { get; }

    /// <summary>Moves the item into the first-person view.</summary>
    void EnterFirstPersonView(QBCameraBase camera);

    void LeaveFirstPersonView();
}
