namespace Pavuro.Client.Avatars;

/// <summary>A vehicle that an avatar can sit in.</summary>
public interface IVehicle
{
    /// <summary>Whether passengers can keep using their own items.</summary>
    bool LeavesHandsFree { get; }

    /// <summary>Makes the local player leave the vehicle.</summary>
    void Leave(QBAvatarLocal passenger);
}
