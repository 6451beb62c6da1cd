/*
 * Handles the publish request of players with Right.Own: picture first, then save, then publish.
 */
using Pavuro.Model;
using Pavuro.Network;

namespace Pavuro.Server;

/// <summary>Gives players the world as it stands now.</summary>
sealed class PublishArea(Room room) : Area(room)
{
    public override void Register(OperationTable operations) => operations.Answer(QBOperationCodes.PublishPlanet, Right.Own, Publish);

    ParameterTable? Publish(Player sender, ParameterTable parameters)
    {
        // A missing or invalid picture throws here, before anything is saved or published.
        if (parameters.Get<bool>(Param.HasNewPicture))
            Room.Get<PictureArea>().SavePicture(sender);
        Room.Save();
        Room.Server.Worlds.Publish(Room.Record);
        return null;
    }
}
