using Microsoft.AspNetCore.Routing;

namespace Pavuro.Server;

/// <summary>One area's HTTP services. Requests come on any thread: reach for the game through <see cref="GameServer.Ask{T}"/>.</summary>
public interface IWebArea
{
    void Map(IEndpointRouteBuilder routes, GameServer server);
}
