/*
 * Handles publish requests from players with Permission.Own and tells joining players whether the
 * world is published.
 */
using Pavuro.Model;

namespace Pavuro.Server;

/// <summary>Publishes the current state of the world.</summary>
sealed class PublishModule(Room room) : RoomModule(room)
{
    public override void Register(OperationTable operations) => operations.Answer<PublishPlanet>(Permission.Own, Publish, new(0.1, 5));

    public override void AddToAnswer(Player joiner, JoinAnswer answer) =>
        (answer.PublishLevel, answer.IsPublished) = (1, Room.Record.IsPublished);

    void Publish(Player sender, PublishPlanet wish)
    {
        // Taken before Room.Publish, so a missing or invalid image throws before publishing
        // starts. The upload is used up either way.
        byte[]? picture = wish.HasNewPicture ? Room.Get<ImageUploadModule>().Take(sender) : null;
        Room.Publish(() =>
        {
            if (picture != null)
                Room.Server.Worlds.SavePicture(Room.Record, picture);
        });
    }
}
