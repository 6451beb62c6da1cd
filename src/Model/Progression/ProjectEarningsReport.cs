using System.Text.Json.Serialization;

namespace Pavuro.Model;

/// <summary>What a game has brought, as a whole and to each of its makers.</summary>
public sealed class ProjectEarningsReport
{
    [JsonPropertyName("earningsReport")]
    public EarningsReport EarningsReport { get; set; } = new();

    /// <summary>By profile id.</summary>
    [JsonPropertyName("projectMemberEarningsReports")]
    public Dictionary<int, ProjectMemberEarningsReport> ProjectMemberEarningsReports { get; set; } = [];

    public override string ToString() =>
        $"{EarningsReport}{string.Concat(ProjectMemberEarningsReports.Select(member => $"{member.Key}. {member.Value}."))}";
}
