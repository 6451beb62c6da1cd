using Microsoft.AspNetCore.Routing;

namespace Pavuro.Server;

/// <summary>
/// One area's HTTP services. Requests come on any thread: what happens in a running world is asked through
/// <see cref="RoomDirectory.Ask{T}"/>.
/// </summary>
public interface IWebArea
{
    void Map(IEndpointRouteBuilder routes, GameServer server);
}
