#include "platform/report/template/report_template.h"

#include "platform/base/error_text.h"

namespace {

class TTemplateBuilder {
public:
    TTemplateBuilder(const TReportClasses& classes, TReportTemplate& root)
        : FClasses(classes), FRoot(root) {}

    void Fill(TReportComponent& component, const TTemplateElement& element) {
        // In the file's order, so the later of two equal names wins, as an heir's value does over
        // its ancestor's.
        for (const auto& [name, value] : element.Attributes)
            component.SetProperty(name, value);
        NameDataSet(component, element);
        // Lists first: objects may refer to the root's.
        std::vector<const TTemplateElement*> objects;
        for (const TTemplateElement& child : element.Children) {
            // An element that is neither a list of this component nor has a tag with a leading T
            // is passed over.
            if (!component.ReadList(child) && child.Tag.startsWith('T', Qt::CaseInsensitive))
                objects.push_back(&child);
        }
        for (const TTemplateElement* object : objects)
            AddChild(component, *object);
    }

private:
    /// Some files name a dataset only as the host's program does.
    void NameDataSet(TReportComponent& component, const TTemplateElement& element) const {
        // "Host.Orders" gives "Orders". A DataSetName in the element takes precedence, and a name
        // that the report's list lacks is used as it is.
        QString name = element.Text("DataSet").section('.', -1);
        if (name.isEmpty() || !element.Text("DataSetName").isEmpty())
            return;
        for (const auto& known : FRoot.DataSets) {
            if (known.Component.compare(name, Qt::CaseInsensitive) == 0) {
                name = known.Name;
                break;
            }
        }
        component.SetProperty("DataSetName", name);
    }

    void AddChild(TReportComponent& parent, const TTemplateElement& element) {
        // The page itself isn't made; its queries become children of the report.
        if (element.Is("TfrxDataPage")) {
            for (const TTemplateElement& query : element.Children)
                AddChild(FRoot, query);
            return;
        }
        auto child = FClasses.Create(element.Tag);
        const bool isKnown = child != nullptr;
        if (!isKnown)
            child = StandIn(parent, element);
        if (!child)
            return;
        // Has to come before Fill, whose attributes then change only the parts of the parent's
        // font that the element names.
        child->Font = parent.Font;
        if (isKnown || dynamic_cast<TDialogControl*>(child.get()))
            Fill(*child, element);
        else
            Fill(*child, {element.Tag, element.Attributes, {}});
        parent.Children.push_back(std::move(child));
    }

    /// Scripts may still speak of it.
    std::unique_ptr<TReportComponent> StandIn(const TReportComponent& parent,
                                              const TTemplateElement& element) {
        // Taken for a query when it stands right in the report, has a UserName or lacks a Width.
        const bool isQuery = &parent == &FRoot || !element.Text("UserName").isEmpty() ||
                             element.Text("Width").isEmpty();
        if (!isQuery && dynamic_cast<const TDialogControl*>(&parent))
            return FClasses.Create("TfrxDialogControl");
        FRoot.Warnings.append(
            ErrorText("%s is left empty: objects of the class %s aren't supported",
                      {element.Text("Name"), element.Tag}));
        return FClasses.Create(isQuery ? OwnQueryClass : UnknownViewClass);
    }

    const TReportClasses& FClasses;
    TReportTemplate& FRoot;
};

} // namespace

QSizeF TReportPage::Paper() const {
    // 210 mm give about 793.7 units.
    const auto side = [](double mm) { return std::clamp(mm, 1.0, 5000.0) * ReportUnitsPerMm; };
    return {side(PaperWidth), side(PaperHeight)};
}

QRectF TReportPage::Inside() const {
    return QRectF({}, Paper())
        .marginsRemoved(QMarginsF(LeftMargin, TopMargin, RightMargin, BottomMargin) *
                        ReportUnitsPerMm);
}

std::vector<double> TReportPage::ColumnOffsets() const {
    constexpr int MaxColumns = 100;
    const int count = std::clamp(Columns, 1, MaxColumns);
    const QStringList positions = ColumnPositions.simplified().split(' ');
    std::vector<double> offsets;
    for (int column = 0; column < count; ++column) {
        double mm = 0;
        // A single column starts at 0 whatever the positions say. A position that can't be read
        // gives way to equal parts: three columns in a width of 600 start at 0, 200 and 400.
        const bool isGiven = count > 1 && ReadPropertyValue(positions.value(column), mm);
        offsets.push_back(isGiven ? mm * ReportUnitsPerMm : Inside().width() * column / count);
    }
    return offsets;
}

// True tells the builder that the element is dealt with and is no object.
bool TReportTemplate::ReadList(const TTemplateElement& list) {
    if (list.Is("Datasets")) {
        for (const TTemplateElement& item : list.Children)
            DataSets.push_back({item.Text("DataSet").section('.', -1), item.Text("DataSetName")});
        return true;
    }
    if (!list.Is("Variables"))
        return false;
    for (const TTemplateElement& item : list.Children) {
        const QString name = item.Text("Name");
        if (!name.isEmpty() && !name.startsWith(' ')) // else a heading
            Variables.push_back({name, item.Text("Value").trimmed()});
    }
    return true;
}

std::unique_ptr<TReportTemplate> ReadReportTemplate(const QByteArray& file,
                                                    const TReportClasses& classes,
                                                    const TTemplateSource& source) {
    const TTemplateElement elements = ReadTemplateElements(file, source);
    // The cast relies on TfrxReport being registered with TReportTemplate or a type derived from
    // it. The root's own tag isn't used, as it may be "inherited".
    std::unique_ptr<TReportTemplate> root(
        static_cast<TReportTemplate*>(classes.Create("TfrxReport").release()));
    TTemplateBuilder(classes, *root).Fill(*root, elements);
    return root;
}
