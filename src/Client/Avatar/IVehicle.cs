namespace Pavuro.Client.Avatar;

/// <summary>What carries an avatar that sits in it.</summary>
public interface IVehicle
{
    /// <summary>Who sits there goes on using what he holds.</summary>
    bool LeavesHandsFree { get; }

    /// <summary>The player at this machine gets out.</summary>
    void Leave(QBAvatarLocal passenger);
}
