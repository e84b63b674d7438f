using Velmora.Data.Master;
using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>A questionnaire of the server, and the player's answers on their way back.</summary>
public sealed class Questionnaire
{
    /// <summary>The number under which it was asked for.</summary>
    public int QuestionId { get; set; }

    /// <summary>The server has this player's answers already.</summary>
    public bool IsAnswered { get; set; }

    /// <summary>The player left it before its last page.</summary>
    public bool IsSkip { get; set; }

    /// <summary>How many of the first pages have answers then.</summary>
    public int AnsweredPageCount { get; set; }

    public List<Page> Pages { get; init; } = [];

    internal static Questionnaire Read(WireValue value) => !value.IsMap ? new() : new()
    {
        IsAnswered = value.BoolAt("is_answered"),
        Pages = value.Find("question_data") is { IsList: true } pages
            ? [.. pages.AsList()!.Where(page => page.IsMap).Select(Page.Read).OfType<Page>()]
            : [],
    };

    /// <summary>The answers as the server keeps them: a text for each page.</summary>
    internal string WriteAnswers()
    {
        int count = IsSkip ? Math.Max(0, AnsweredPageCount) : Pages.Count;
        return WireValue.List(Pages.Take(count).Select(page => page.WriteAnswer()).OfType<WireValue>()).ToString();
    }

    /// <summary>One question.</summary>
    public sealed class Page
    {
        /// <summary>Counted from 1.</summary>
        public int PageNo { get; init; } = -1;

        public int PageType { get; init; } = -1;

        public QuestionKind Kind => (QuestionKind)PageType;

        /// <summary>How many options may be chosen at most; below 1 there is no limit.</summary>
        public int PageParam { get; init; } = -1;

        public bool IsAnswerRequired { get; init; }

        /// <summary>Name the texts: first the question, then the options.</summary>
        public List<string> TextKeys { get; init; } = [];

        /// <summary>Which of them the player has chosen.</summary>
        public List<bool> Selected { get; init; } = [];

        public string? AnswerText { get; set; }

        /// <summary>The number comes first; what stands before it belongs to no page.</summary>
        internal static Page? Read(WireValue value)
        {
            WireValue page = value.StartingAt("page_no");
            if (page.Find("page_no") is not { } number)
                return null;

            List<string> keys = page.Find("text_key_array")?.AsListOf(key => key.AsText() ?? "") ?? [];
            return new()
            {
                PageNo = number.AsInt(),
                PageType = page.Find("page_type")?.AsInt() ?? -1,
                PageParam = page.Find("page_param")?.AsInt() ?? -1,
                IsAnswerRequired = page.BoolAt("is_answer_required"),
                TextKeys = keys,
                Selected = [.. keys.Select(_ => false)],
            };
        }

        /// <summary>None for a page that asks nothing.</summary>
        internal WireValue? WriteAnswer() => Kind switch
        {
            QuestionKind.SingleChoice or QuestionKind.MultipleChoice =>
                WriteAnswer(WireValue.List(Enumerable.Range(1, Math.Max(0, Selected.Count - 1)).Where(option => Selected[option])).ToString()),
            QuestionKind.FreeText => WriteAnswer(AnswerText),
            _ => null,
        };

        private WireValue WriteAnswer(string? text) => WireValue.Map(("page_no", PageNo), ("text", text));
    }
}
